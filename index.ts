import { registerRootComponent } from 'expo'
import '@/rooms'
import { AppRoot } from '@/shell/AppRoot'
import { showcasePage } from '@/showcase'

registerRootComponent(showcasePage() ?? AppRoot)
