import { runInAction } from 'mobx'
import { vl } from '../common/vl'

// The phone page imports this before everything else, because many modules need it.
runInAction(() => (vl.phoneApp = true))
