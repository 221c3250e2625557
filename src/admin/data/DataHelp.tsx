import { useParams } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { screen, space } from '@/app/theme'
import { BackButton, ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { HtmlView } from '@/platform/HtmlView'
import { helpPage } from './helpPage'

/** What the server says about one kind of data file. */
export function DataHelp() {
  const { data } = useParams<'DataHelp'>()
  return (
    <ContainerComponent>
      <TopNavigationBar title={strings.Info} left={<BackButton />} />
      <HtmlView label="Help" html={helpPage(data ?? '', screen.screenWidth)} style={{ margin: space.m }} />
    </ContainerComponent>
  )
}
