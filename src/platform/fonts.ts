import { FontDisplay, loadAsync } from 'expo-font'

const faces = {
  'Roboto-Regular': require('@expo-google-fonts/roboto/400Regular/Roboto_400Regular.ttf'),
  'Roboto-Medium': require('@expo-google-fonts/roboto/500Medium/Roboto_500Medium.ttf'),
  'Roboto-Bold': require('@expo-google-fonts/roboto/700Bold/Roboto_700Bold.ttf'),
  'Roboto-Black': require('@expo-google-fonts/roboto/900Black/Roboto_900Black.ttf'),
}

/** The app shows at once; until they have loaded, texts stand in the system's face. */
export const loadFonts = () =>
  Promise.all(Object.entries(faces).map(([name, uri]) => loadAsync({ [name]: { uri, display: FontDisplay.SWAP } })))
