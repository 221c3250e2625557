import { View } from 'react-native'

export const ForgotPassword = () => <View />
