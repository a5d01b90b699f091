import type { Texts } from './types'

export default {
  clientCalendar_ui_title: { en: 'Client calendar view updated', fi: 'Asiakkaan kalenteri on uudistunut' },
  clientCalendar_ui: {
    en: 'Click a time to plan a visit. Drag a visit to move it, or drag its bottom edge to change its length.\nTo assign a visit, drag a carer from the list onto it.',
    fi: 'Luo käynti napsauttamalla tuntia. Siirrä käyntiä vetämällä, ja muuta sen kestoa vetämällä alareunasta.\nJaa käynti vetämällä hoitaja luettelosta käynnin päälle.',
  },
  nurseCalendar_ui_title: {
    en: 'Nurse task calendar view added',
    fi: 'Hoitajan tapahtumille on nyt kalenteri',
  },
  nurseCalendar_ui: {
    en: 'Click a time to add a meeting, training or another event for the carer.\nDrag an event to move it. The carer sees it with the day’s visits.',
    fi: 'Lisää hoitajalle kokous, koulutus tai muu tapahtuma napsauttamalla tuntia.\nSiirrä tapahtumaa vetämällä. Hoitaja näkee sen päivän käyntien joukossa.',
  },
  peopleView_team_popover_title: {
    en: 'You can now organize you workforce into teams.',
    fi: 'Voit nyt jakaa henkilöstön tiimeihin.',
  },
  peopleView_team_popover: {
    en: 'Create a team, give it a colour, then add its carers and clients.',
    fi: 'Luo tiimi, anna sille väri ja lisää siihen hoitajat ja asiakkaat.',
  },
  monthlyReport_serviceValues_title: { en: 'Service values', fi: 'Palvelujen arvot' },
  monthlyReport_serviceValues: {
    en: 'The report also shows what carers recorded for each service.',
    fi: 'Raportissa näkyy myös, mitä hoitajat ovat kirjanneet kustakin palvelusta.',
  },
} satisfies Texts
