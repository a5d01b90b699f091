import { observable, runInAction } from 'mobx'
import { uploadFileFile } from '../../common/files'
import type { FileCollection } from '../../model/file/FileCollection'
import type { FileRecord } from '../../model/file/FileRecord'

export interface ChosenFile {
  file: File
  visibleForCarer: boolean
}

/** Where a file is attached. */
export type FilePlace = Partial<Pick<FileRecord, 'viewId' | 'medicineId'>>

/** Sends a file to the client or carer to whom the list belongs, and adds it to the list. */
export async function sendFile(
  files: FileCollection,
  { file, visibleForCarer }: ChosenFile,
  place: FilePlace,
) {
  const { location, personId } = files.options
  const isOfCarer = location === 'carer' || location === 'certification'
  const owner = isOfCarer ? { nurseId: personId } : { clientId: personId }
  const record = { ...place, ...owner, name: file.name, visibleForCarer }
  files.add(await uploadFileFile<FileRecord & typeof record>(file, record))
}

/** Files chosen for a record that has no id yet. They are sent once the record is saved. */
export class WaitingFiles {
  readonly files = observable.array<ChosenFile>([], { deep: false })

  add(file: ChosenFile) {
    runInAction(() => void this.files.push(file))
  }

  remove(file: ChosenFile) {
    runInAction(() => void this.files.remove(file))
  }

  /** Sends the files one after another. If one fails, it and the remaining files stay for the next attempt. */
  async sendTo(list: FileCollection, place: FilePlace) {
    while (this.files.length) {
      const file = this.files[0]!
      await sendFile(list, file, place)
      this.remove(file)
    }
  }
}
