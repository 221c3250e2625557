import { useEffect, useState } from 'react'
import { StyleSheet } from 'react-native'
import { useParams } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { listColumn, screen, space } from '@/app/theme'
import { BackButton, ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { HtmlView } from '@/platform/HtmlView'
import { pageFonts } from '@/platform/pageFonts'
import { helpPage } from './helpPage'

/** Shows the server's help page about one type of data file. */
export function DataHelp() {
  const { data } = useParams<'DataHelp'>()
  const [fonts, setFonts] = useState<string>()
  useEffect(() => void pageFonts().then(setFonts), [])
  return (
    <ContainerComponent>
      <TopNavigationBar title={strings.Info} left={<BackButton />} />
      {fonts !== undefined && (
        <HtmlView label="Help" html={helpPage(data ?? '', screen.screenWidth, fonts)} style={styles.page} />
      )}
    </ContainerComponent>
  )
}

const styles = StyleSheet.create({ page: { ...listColumn, padding: space.m } })
