import { Anchor, SegmentedControl, Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { ELanguageEN, ELanguageFI } from '../common/constants'
import { getCountryCode } from '../common/properties'
import { changeLanguage, language, languageFor, t } from '../common/texts'
import { uiVersion } from '../common/version'
import { vl } from '../common/vl'
import classes from './Footer.module.css'

/** The organisation's name, the app's version, and the choice of language. */
export const Footer = observer(function Footer() {
  return (
    <footer className={`${classes.footer} doNotPrint`}>
      <div>
        <Text fw={600}>{vl.settings?.().get('customerName') || 'Velmora'}</Text>
        <Text c="dimmed">
          {uiVersion}
          {import.meta.env.PROD && (
            <>
              {' · '}
              <Anchor
                href={`/licences-${vl.phoneApp ? 'phone' : 'index'}.txt`}
                target="_blank"
                underline="always"
                py="md"
              >
                {t('general.licences')}
              </Anchor>
            </>
          )}
        </Text>
      </div>
      <LanguageChoice />
    </footer>
  )
})

export const languages = [
  { value: ELanguageEN, label: 'EN' },
  { value: ELanguageFI, label: 'FIN' },
] as const

export const getChosenLanguage = () => (language() === ELanguageFI ? ELanguageFI : ELanguageEN)

/** Also called for the language that is already on: pressing it makes it the user's choice. */
export const chooseLanguage = (chosen: string) => changeLanguage(languageFor(getCountryCode(), chosen))

const LanguageChoice = observer(function LanguageChoice() {
  return (
    <SegmentedControl
      aria-label={t('general.languageSelect')}
      size={vl.phoneApp ? 'xl' : undefined}
      value={getChosenLanguage()}
      onClick={({ target }) => {
        if (target instanceof HTMLInputElement) chooseLanguage(target.value)
      }}
      data={languages}
    />
  )
})
