import { registerRootComponent } from 'expo'
import { AppRoot } from './src/app/shell/AppRoot'

registerRootComponent(AppRoot)
