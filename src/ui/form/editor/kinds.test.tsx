import { MantineProvider } from '@mantine/core'
import { renderToStaticMarkup } from 'react-dom/server'
import { expect, it } from 'vitest'
import { Team } from '../../../model/team/Team'
import { Form } from '../Form'
import { kinds } from './kinds'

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
  const shown = renderToStaticMarkup(<MantineProvider>{field}</MantineProvider>)
  expect(shown).toContain('Killavorna Ciarán')
  expect(shown).toContain('Use theirs')
})
