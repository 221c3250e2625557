import { View } from 'react-native'
import { HeaderMenu } from '../app/menus/HeaderMenu'
import { ContainerComponent, TopNavigationBar } from '../app/widgets/Frame'

export function Messages() {
  return (
    <ContainerComponent>
      <TopNavigationBar title="Messages" left={<HeaderMenu />} />
      <View />
    </ContainerComponent>
  )
}
