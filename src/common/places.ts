import { geocoderUrl, type GeocodedPlace, type GeocoderAnswer } from '../platform/geocoder'
import {
  ECountryCodeFI,
  ECountryCodeIE,
  ECountryCodeUK,
  ECountryCodeUK_NIR,
  ELanguageFI,
  TIME_SECOND,
} from './constants'
import { request } from './http'
import { getCountryCode, tenantSettings } from './properties'
import { language } from './texts'

type Typed = string | null | undefined

/** The query for the geocoder; null if there is nothing to look up. */
export function getAddressQuery(
  road: Typed,
  road2: Typed,
  postOffice: Typed,
  postalCode: Typed,
  state: Typed,
) {
  const after = (separator: string, part: Typed) => (part ? separator + part : '')
  const country = getCountryCode()
  if (country === ECountryCodeFI) {
    if (!road && !postalCode && !postOffice) return null
    return `${road ?? ''}${after(',+', postalCode)}${after(',+', postOffice)}, finland`
  }
  if (!road && !road2 && !postOffice && !postalCode && !state) return null
  const places = [postOffice, state, postalCode].map((part) => after(',+', part)).join('')
  return `${road ?? ''}${after(' ', road2)}${places}${countryNames[country] ?? ''}`
}

const countryNames: Record<string, string> = {
  [ECountryCodeIE]: ',+ ireland',
  [ECountryCodeUK]: ',+ united kingdom',
  [ECountryCodeUK_NIR]: ',+ united kingdom',
}

/** The geocoder doesn't know the address. */
export class GeocodingError extends Error {
  constructor(
    readonly status: string,
    readonly results: GeocodedPlace[],
  ) {
    super(`No place found: ${status}`)
    this.name = 'GeocodingError'
  }
}

/** How long a save waits for the place. Saving a record without its place is better than not saving it. */
const longestWait = 10 * TIME_SECOND

/** The place of a typed address; null if nothing was typed. Throws if the service doesn't answer or finds nothing. */
export async function getCode(...address: Parameters<typeof getAddressQuery>): Promise<GeocodedPlace | null> {
  const query = getAddressQuery(...address)
  if (query === null) return null
  const { data } = await request<GeocoderAnswer>(geocoderUrl(query), {
    credentials: 'none',
    timeout: longestWait,
  })
  const [place] = data.results
  if (data.status !== 'OK' || !place) throw new GeocodingError(data.status, data.results)
  return place
}

interface MapCentre {
  latitude: number
  longitude: number
  zoom: number
}

type Coordinates = { [key in keyof MapCentre]?: number | null }

const centres: Record<string, MapCentre> = {
  GB: { latitude: 55.3632592, longitude: -3.4433238, zoom: 5 },
  FI: { latitude: 62.226996, longitude: 26.055908, zoom: 5 },
  IE: { latitude: 53.428665, longitude: -8.32871, zoom: 7 },
  UKIE: { latitude: 54.4207233, longitude: -7.2042195, zoom: 5 },
}

/** The centre of a map: the given coordinates, or else the organisation's address, or else its country. */
export function checkForNullCoords(coords?: Coordinates | null): MapCentre {
  const { latitude, longitude, zoom } = coords ?? {}
  if (latitude && longitude) return { latitude, longitude, zoom: zoom ?? 15 }
  const settings = tenantSettings()
  const company = settings?.get('companyAddress') as Coordinates | undefined
  if (company?.latitude && company.longitude)
    return { latitude: company.latitude, longitude: company.longitude, zoom: 12 }
  const country = String(settings?.get('country') ?? '')
  return { ...(centres[country] ?? centres[language() === ELanguageFI ? 'FI' : 'UKIE']!) }
}
