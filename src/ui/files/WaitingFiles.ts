import { observable, runInAction } from 'mobx'
import type { FileCollection } from '../../model/file/FileCollection'
import { sendFile, type ChosenFile, type FilePlace } from './sendFile'

/** Files chosen for a record that has no id yet. They go out once it is saved. */
export class WaitingFiles {
  readonly files = observable.array<ChosenFile>([], { deep: false })

  add(file: ChosenFile) {
    runInAction(() => void this.files.push(file))
  }

  remove(file: ChosenFile) {
    runInAction(() => void this.files.remove(file))
  }

  /** One after the other; what fails stays, with all behind it, for the next try. */
  async sendTo(list: FileCollection, place: FilePlace) {
    while (this.files.length) {
      const file = this.files[0]!
      await sendFile(list, file, place)
      this.remove(file)
    }
  }
}
