import { View } from 'react-native'

export const DLCStatus = () => <View />
