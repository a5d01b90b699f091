import type { AddressRecord } from '../../src/model/address/AddressRecord'

interface Street {
  name: string
  latitude: number
  longitude: number
}

interface Town {
  town: string
  county: string
  country: string
  postalCode: string
  /** Each street runs north from its start. The office is in the first one. */
  streets: Street[]
}

const street = (name: string, latitude: number, longitude: number): Street => ({ name, latitude, longitude })

export const towns: Record<'ie' | 'fi', Town> = {
  ie: {
    town: 'Ballysampla',
    county: 'Co. Sampla',
    country: 'Ireland',
    postalCode: 'Z91 SA11',
    streets: [
      street('Harbour Street', 53.8005, -9.1205),
      street('Chapel Brae', 53.8062, -9.1321),
      street('Rowan Terrace', 53.8117, -9.1178),
      street('Old Ferry Road', 53.7944, -9.1388),
      street('Kiln Park', 53.8154, -9.1262),
      street('Weaver Row', 53.7981, -9.1096),
      street('Heron Close', 53.8089, -9.1013),
      street('Sandymount Lane', 53.7902, -9.1167),
      street('Fiddler Green', 53.8193, -9.1095),
      street('Bogberry Avenue', 53.7868, -9.1281),
      street('Lighthouse Walk', 53.8031, -9.1467),
      street('Thornfield Drive', 53.7923, -9.0988),
    ],
  },
  fi: {
    town: 'Esimerkkilä',
    county: 'Keski-Suomi',
    country: 'Suomi',
    postalCode: '41999',
    streets: [
      street('Satamakuja', 62.4005, 25.8205),
      street('Kappelimäentie', 62.4062, 25.8021),
      street('Pihlajarinne', 62.4117, 25.8278),
      street('Lossivahdintie', 62.3944, 25.7888),
      street('Tiiliuuninpolku', 62.4154, 25.8162),
      street('Kutojankuja', 62.3981, 25.8396),
      street('Haikaranpesä', 62.4089, 25.8513),
      street('Hiekkaharjuntie', 62.3902, 25.8267),
      street('Pelimanninraitti', 62.4193, 25.8395),
      street('Suomarjantie', 62.3868, 25.8081),
      street('Majakkapolku', 62.4031, 25.7767),
      street('Orapihlajantie', 62.3923, 25.8588),
    ],
  },
}

/** The place of a house: each number is some ten metres further up the street. */
export const houseAt = ({ latitude, longitude }: Street, number: number) => ({
  latitude: Math.round((latitude + number * 0.0001) * 1e6) / 1e6,
  longitude,
})

export function demoAddress(organisation: 'ie' | 'fi', streetIndex: number, number: number): AddressRecord {
  const { town, county, country, postalCode, streets } = towns[organisation]
  const place = streets[streetIndex % streets.length]!
  return {
    addressRoad: organisation === 'fi' ? `${place.name} ${number}` : `${number} ${place.name}`,
    address2: '',
    addressPostalCode: postalCode,
    addressPostOffice: town,
    state: county,
    extra1: country,
    extra2: '',
    ...houseAt(place, number),
  }
}
