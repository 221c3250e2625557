import { View } from 'react-native'

export const ChangePassword = () => <View />
