import { Platform } from 'react-native'
import { hasNewerVersion, installNewerVersion } from '@/platform/appUpdate'
import { ask } from './ask'
import { log } from './log'
import { strings } from './strings'

const install = () => installNewerVersion().catch((error) => log('Update Start Error:', error))

/** Offers to install a newer version from the store, if there is one. Android shows its own dialog. */
export async function offerAppUpdate() {
  const isNewer = await hasNewerVersion().catch((error) => log('Update Error:', error))
  if (!isNewer) return
  if (Platform.OS === 'android') await install()
  else {
    ask(
      'There is a new version of the app available on the App Store, do you want to update it?',
      [
        { title: strings.Cancel, kind: 'cancel' },
        { title: strings.Update, run: () => void install() },
      ],
      'Update available',
    )
  }
}
