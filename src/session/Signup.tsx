import { View } from 'react-native'

export const Signup = () => <View />
export const Signup2 = Signup
export const Signup3 = Signup
export const Signup4 = Signup
