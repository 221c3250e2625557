import { View } from 'react-native'

export const Login = () => <View />
