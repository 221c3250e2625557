import { Asset } from 'expo-asset'
import { toneFiles } from './toneFiles'

export async function playSound(name: string) {
  const file = toneFiles[name]
  if (file) await new Audio(Asset.fromModule(file).uri).play()
}
