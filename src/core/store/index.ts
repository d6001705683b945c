import { useSelector } from 'react-redux'
import { legacy_createStore as createStore } from 'redux'
import { publish } from './publish'
import { type Action, reduce, type Slice, type State } from './slices'

export const AppStore = createStore<State, Action>(reduce)
const tellScreens = AppStore.dispatch
AppStore.dispatch = (action) => {
  publish(action, AppStore.getState())
  return tellScreens(action)
}

/** A slice's record. Take the record, not a member: members are changed in place and stay the same object. */
export const useSlice = <Name extends Slice>(name: Name): State[Name] => useSelector((state: State) => state[name])

export * from './actions'
