import type { Texts } from './types'

export default {
  error: {
    en: 'Device storage space is critically low. Velmora functionality is limited. Please free up space by deleting unnecessary files, photos, videos etc. and restart the app',
    fi: 'Laitteen tallennustila on lähes loppu, ja Velmora toimii rajoitetusti. Vapauta tilaa poistamalla tarpeettomia tiedostoja, kuvia ja videoita ja käynnistä sovellus uudelleen',
  },
  warning: {
    en: 'Device storage space is running low. Velmora might not work reliably. Please free up space by deleting unnecessary files, photos, videos etc. and restart the app',
    fi: 'Laitteen tallennustila on vähissä, eikä Velmora ehkä toimi luotettavasti. Vapauta tilaa poistamalla tarpeettomia tiedostoja, kuvia ja videoita ja käynnistä sovellus uudelleen',
  },
} satisfies Texts
