import { registerRootComponent } from 'expo'
import '@/platform/pace'
import '@/rooms'
import { AppRoot } from '@/shell/AppRoot'
import { showcasePage } from '@/showcase'

registerRootComponent(showcasePage() ?? AppRoot)
