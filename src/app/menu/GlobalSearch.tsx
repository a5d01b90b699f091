import { Combobox, Highlight, Text, TextInput, useCombobox } from '@mantine/core'
import { useDebouncedValue } from '@mantine/hooks'
import { IconSearch } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { request } from '../../common/http'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { SearchAnswer } from '../../model/user/SearchAnswer'
import { useLoaded } from '../../ui/useLoaded'
import { getSuggestions } from './suggestions'

async function search(term: string) {
  if (!term) return []
  const address = `combined/search?s=${encodeURIComponent(term)}`
  const { data } = await request<SearchAnswer>(address, { lists: ['clients', 'nurses'] })
  return getSuggestions(data)
}

/** Readable on the marked entry too. */
const found = { background: 'none', color: 'inherit', fontWeight: 700 }

/** Finds a client or a carer by parts of the name, and opens their page. */
export const GlobalSearch = observer(function GlobalSearch() {
  const [typed, setTyped] = useState('')
  const [term] = useDebouncedValue(typed.trim(), 150)
  const { data = [], isLoading, error } = useLoaded(term, () => search(term))
  // Results for earlier letters aren't offered.
  const isCurrent = !isLoading && term === typed.trim()
  const combobox = useCombobox()
  const { selectFirstOption } = combobox
  useEffect(() => {
    if (isCurrent && data.length) selectFirstOption()
  }, [isCurrent, data, selectFirstOption])

  /** What was typed when Enter was pressed too early for an answer. If it matches only one person, their page opens. */
  const [wanted, setWanted] = useState('')
  const onlyOne = isCurrent && data.length === 1 ? data[0] : undefined
  useEffect(() => {
    if (onlyOne && wanted === term) open(onlyOne.address)
  })

  function open(address: string) {
    setTyped('')
    setWanted('')
    combobox.closeDropdown()
    // The focus moves on to the person's page.
    document.getElementById('globalSearch')?.blur()
    void vl.router?.navigate(address, { trigger: true })
  }

  function getNotice() {
    if (!isCurrent) return t('clients.searching')
    if (error !== undefined) return t('general.search failed')
    return data.length ? null : t('clients.no results')
  }
  const notice = getNotice()

  return (
    <Combobox store={combobox} onOptionSubmit={open} position="bottom-end" width={320}>
      <Combobox.Target>
        <TextInput
          id="globalSearch"
          type="search"
          size="xs"
          w={300}
          miw={0}
          autoComplete="off"
          aria-label={t('general.search people')}
          placeholder={t('general.search people')}
          leftSection={<IconSearch size={18} aria-hidden />}
          value={typed}
          onFocus={() => combobox.openDropdown()}
          onClick={() => combobox.openDropdown()}
          onBlur={() => {
            setWanted('')
            combobox.closeDropdown()
          }}
          onKeyDown={({ key, nativeEvent }) => {
            if (key !== 'Enter') return
            if (!isCurrent) setWanted(typed.trim())
            // On-screen keyboards send no `code`, and Mantine then ignores the key.
            else if (!nativeEvent.code) combobox.clickSelectedOption()
          }}
          onChange={(event) => {
            setTyped(event.currentTarget.value)
            setWanted('')
            combobox.openDropdown()
          }}
        />
      </Combobox.Target>
      <Combobox.Dropdown hidden={!typed.trim()}>
        <Combobox.Options mah={360} style={{ overflowY: 'auto' }}>
          {notice ? (
            <Text p="sm" role="status" c={error === undefined ? 'dimmed' : 'red'}>
              {notice}
            </Text>
          ) : (
            data.map(({ name, type, address }) => (
              <Combobox.Option key={address} value={address}>
                <Highlight highlight={term.split(/[\s,]+/)} highlightStyles={found}>
                  {name}
                </Highlight>
                <Text size="xs" opacity={0.85}>
                  {type}
                </Text>
              </Combobox.Option>
            ))
          )}
        </Combobox.Options>
      </Combobox.Dropdown>
    </Combobox>
  )
})
