import { View } from 'react-native'

export const Filter = () => <View />
