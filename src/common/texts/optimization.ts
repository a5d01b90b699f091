import type { Texts } from './types'

/** The planning board's tools that assign many visits at once. */
export default {
  'optimize all': {
    en: 'Assign visits based on past visit runs',
    fi: 'Jaa käynnit aiempien kierrosten mukaan',
  },
  'optimize all abbreviation': { en: 'Past runs', fi: 'Aiemmat' },
  'optimize preferred': {
    en: 'Assign visits to preferred carers',
    fi: 'Jaa käynnit ensisijaisille hoitajille',
  },
  'optimize preferred abbreviation': { en: 'Pref. carers', fi: 'Ensisijaiset' },
  'python optimization': { en: 'Smart assignment', fi: 'Älykäs jako' },
  'python optimization abbreviation': { en: 'Smart', fi: 'Älykäs' },
  'optimization placeholder': { en: 'Quick assign', fi: 'Pikajako' },
  'currently running': { en: 'Assigning visits...', fi: 'Käyntejä jaetaan...' },
  'under way': { en: 'Assignments in progress', fi: 'Käynnissä olevat jaot' },
  'none under way': { en: 'No visits are being assigned at the moment.', fi: 'Käyntejä ei jaeta juuri nyt.' },
  'started at': { en: 'Started', fi: 'Aloitettu' },
  'all teams': { en: 'All teams', fi: 'Kaikki tiimit' },
  'succesful optimizaton': { en: 'Visits succesfully assigned', fi: 'Käynnit on jaettu' },
  'nothing assigned': {
    en: 'No visits were assigned. Either they all have a carer, or no suitable carer is free.',
    fi: 'Yhtään käyntiä ei voitu jakaa: kaikilla käynneillä on jo hoitaja, tai sopivat hoitajat eivät ole vapaina.',
  },
  'no workshifts': {
    en: 'No work shifts available. Add work shifts for carer(s) and try again.',
    fi: 'Työvuoroja ei ole. Lisää hoitajille työvuoroja ja yritä uudelleen.',
  },
  'no workshifts for team': {
    en: 'No work shifts for selected team available. Add work shifts and try again.',
    fi: 'Valitulla tiimillä ei ole työvuoroja. Lisää työvuoroja ja yritä uudelleen.',
  },
  'no visits': {
    en: '<b>No visits to assign.</b>\nAdd visits for the clients and try again.',
    fi: '<b>Jaettavia käyntejä ei ole.</b>\nLisää asiakkaille käyntejä ja yritä uudelleen.',
  },
  'insufficient data': {
    en: '<b>There is not enough data to assign the visits.</b>\nAssign them by hand, or choose preferred carers for the clients.',
    fi: '<b>Käyntien jakamiseen ei ole tarpeeksi tietoja.</b>\nJaa käynnit käsin tai valitse asiakkaille ensisijaiset hoitajat.',
  },
  'past days closed': {
    en: 'Past days can no longer be changed.',
    fi: 'Menneitä päiviä ei voi enää muuttaa.',
  },
  'copy needs untouched day': {
    en: 'Not possible once a visit on this day has started.',
    fi: 'Ei onnistu, kun jokin päivän käynti on jo alkanut.',
  },
  'info texts': {
    title: { en: 'Visit assignment tools help', fi: 'Ohje: käyntien jakaminen' },
    'optimize preferred title': {
      en: 'Assigns visits to preferred carers in visits and client profile',
      fi: 'Jaa käynnit ensisijaisille hoitajille',
    },
    'optimize preferred content': {
      en: 'Each visit without a carer goes to its preferred carer. If that carer is not free, it goes to the first preferred carer in the client’s record who is.',
      fi: 'Jokainen käynti, jolla ei ole hoitajaa, annetaan käynnin ensisijaiselle hoitajalle. Jos hän ei ole vapaana, käynti annetaan asiakastietojen ensisijaisista hoitajista ensimmäiselle vapaalle.',
    },
    'optimize all title': {
      en: 'Schedule based on past visit runs',
      fi: 'Jaa käynnit aiempien kierrosten mukaan',
    },
    'optimize all content': {
      en: 'Each visit without a carer goes to the carer who last visited the client at about the same time of day, if that carer is free.',
      fi: 'Jokainen käynti, jolla ei ole hoitajaa, annetaan hoitajalle, joka on viimeksi käynyt asiakkaan luona samaan aikaan päivästä, jos hän on vapaana.',
    },
    'copy visits content': {
      en: 'Finds past days with visits most like those on the planned day. You can check the plan before you copy it.',
      fi: 'Etsii menneet päivät, joiden käynnit vastasivat parhaiten suunniteltavaa päivää. Näet suunnitelman ennen kuin kopioit sen.',
    },
    'python optimization title': { en: 'Smart assignment', fi: 'Älykäs jako' },
    'python optimization content': {
      en: 'Assigns the day’s visits in the background while you carry on working. The visits appear on the board, and a notification tells you when it’s done.',
      fi: 'Jakaa päivän käynnit taustalla. Voit jatkaa työtäsi: käynnit ilmestyvät näkymään, ja saat ilmoituksen, kun kaikki on valmista.',
    },
  },
} satisfies Texts
