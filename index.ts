import { registerRootComponent } from 'expo'
import { AppRoot } from '@/shell/AppRoot'
import { showcasePage } from '@/showcase'

registerRootComponent(showcasePage() ?? AppRoot)
