import { View } from 'react-native'

export const Messages = () => <View />
