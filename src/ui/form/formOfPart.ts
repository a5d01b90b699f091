import type { Model } from '../../model/Model'
import { Form } from './Form'

/** A form for a part of another record. It sends nothing: `onDone` puts the part into that record, which is saved later. */
export const formOfPart = <M extends Model<any>>(
  part: M,
  onDone: (values: M['attributes']) => void,
  checks?: (draft: M) => Record<string, string>,
) => new Form(part, { checks, read: async () => part.toJSON(), send: async (copy) => onDone(copy.toJSON()) })
