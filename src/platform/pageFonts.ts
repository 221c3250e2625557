import { Asset } from 'expo-asset'
import { File } from 'expo-file-system'
import { Platform } from 'react-native'
import { fontRules, type FontModule } from './fontRules'

async function addressOf(font: FontModule) {
  const [asset] = await Asset.loadAsync(font)
  return `data:font/ttf;base64,${await new File(asset?.localUri ?? '').base64()}`
}

/** The CSS rules that load the app's font into a page in a web view. Android needs none: its web views have Roboto. */
export const pageFonts = () => (Platform.OS === 'android' ? Promise.resolve('') : fontRules(addressOf))
