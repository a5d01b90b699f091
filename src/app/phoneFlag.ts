import { runInAction } from 'mobx'
import { vl } from '../common/vl'

// Imported before everything else of the phone page: many a module asks for it.
runInAction(() => (vl.phoneApp = true))
