import { useEffect, useState } from 'react'
import type { Form } from '../Form'
import { AddressPlace } from './AddressPlace'

/** The place on the map of an address that a form edits: `useAddressPlace(form, 'homeAddress')`. */
export function useAddressPlace(form: Form<any>, path: string) {
  const [place] = useState(() => new AddressPlace(form, path))
  useEffect(() => place.follow(), [place])
  return place
}
