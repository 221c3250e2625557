import { isForeign } from './sharedLocation'

const android = { id: 'com.app.quillory', home: 'file:///data/user/0/com.app.quillory/', isAndroid: true }
const ios = { id: 'com.app.quillory', home: 'file:///var/mobile/Containers/Data/Application/AB-12/', isAndroid: false }

it.each([
  ['content://media/external/images/media/7', android, true],
  ['content://com.app.quilloryfan.files/a.jpg', android, true],
  ['file:///storage/emulated/0/DCIM/a%20b.jpg', android, true],
  ['content://com.app.quillory.SharingFileProvider/cache/a.pdf', android, false],
  ['content://0@com.app.quillory%2EFileSystemFileProvider/files/a', android, false],
  ['file:///data/data/com.app.quillory/databases/RKStorage', android, false],
  ['file:///storage/%2E%2E/data/data/other.app/link', android, false],
  ['file:///proc/self/fd/40', android, false],
  ['file:///sdcard/Android/data/com.app.quillory/files/a', android, false],
  ['/data/data/com.app.quillory/files/a', android, false],
  ['file:///storage/%E0%A4%A', android, false],
  ['file:///private/var/mobile/Containers/Shared/AppGroup/CD-34/expo-sharing/a.jpg', ios, true],
  ['file:///private/var/mobile/Containers/Shared/../Data/Application/AB-12/Library/a', ios, false],
])('whether %s is outside the app’s own data', (location, app, isTaken) =>
  expect(isForeign(location, app)).toBe(isTaken),
)
