import { View } from 'react-native'

export const Chat = () => <View />
