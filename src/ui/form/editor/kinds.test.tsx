import { MantineProvider } from '@mantine/core'
import type { ReactNode } from 'react'
import { renderToStaticMarkup } from 'react-dom/server'
import { expect, it } from 'vitest'
import { Team } from '../../../model/team/Team'
import { Form } from '../Form'
import { kinds } from './kinds'

const draw = (field: ReactNode) => renderToStaticMarkup(<MantineProvider>{field}</MantineProvider>)

it('offers a choice at a tick that a colleague has changed too', () => {
  const form = new Form(new Team({ id: 1 }))
  form.conflicts.set('isDefault', false)
  const field = kinds.tick(form as Form<any>, { kind: 'tick', path: 'isDefault', label: 'Default' })
  expect(draw(field)).toContain('Use theirs')
})

it('shows what a colleague has chosen in a list that the user has changed too', () => {
  const form = new Form(new Team({ id: 1, usersInTeam: [2] }))
  form.conflicts.set('usersInTeam', [3])
  const options = [
    { id: 2, name: 'Carrickvane Maeve' },
    { id: 3, name: 'Killavorna Ciarán' },
  ]
  const field = kinds.several(form as Form<any>, {
    kind: 'several',
    path: 'usersInTeam',
    label: 'Carers',
    options,
  })
  const shown = draw(field)
  expect(shown).toContain('Killavorna Ciarán')
  expect(shown).toContain('Use theirs')
})
