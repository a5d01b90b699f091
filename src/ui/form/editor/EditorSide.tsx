import { Anchor, Title } from '@mantine/core'
import { IconAlertTriangleFilled, IconExclamationCircle, IconInfoCircle } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { t } from '../../../common/texts'
import type { Model } from '../../../model/Model'
import type { Form } from '../Form'
import classes from './editor.module.css'
import { fieldsOf, isFieldOf, type Tab } from './fields'

interface EditorSideProps {
  form: Form<Model<any>>
  tabs: readonly Tab<any>[]
  active: Tab<any>
  onReveal: (path: string) => void
}

/** Lists what has to be fixed, what a colleague has changed too and what is missing. Each entry leads to its field. */
export const EditorSide = observer(function EditorSide({ form, tabs, active, onReveal }: EditorSideProps) {
  const { problems, missing, conflicts } = form
  const fields = tabs.flatMap((tab) => fieldsOf(tab).map((field) => ({ tab, field })))
  /** In the order of the fields. Problems without a field can't be fixed here and come first. */
  const linesOf = (paths: Iterable<string>) =>
    [...paths]
      .map((path) => ({ path, place: fields.findIndex(({ field }) => isFieldOf(path, field)) }))
      .sort((one, other) => one.place - other.place)
      .map(({ path, place }) => ({ path, ...fields[place] }))
  const nameOf = (tab?: Tab<any>) => (tabs.length > 1 ? tab?.label : undefined)

  return (
    <div className={classes.side}>
      <Group
        title={t('form.to fix')}
        icon={<IconExclamationCircle className={classes.refused} />}
        lines={linesOf(Object.keys(problems)).map((line) => ({ ...line, text: problems[line.path] }))}
        onReveal={onReveal}
      />
      <Group
        title={t('form.choose between changes')}
        icon={<IconInfoCircle className={classes.theirs} />}
        // The fields on the open tab already show theirs.
        lines={linesOf(conflicts.keys())
          .filter(({ tab }) => tab && tab !== active)
          .map((line) => ({ ...line, text: nameOf(line.tab) }))}
        onReveal={onReveal}
      />
      <Group
        title={t('validation.important field empty')}
        icon={<IconAlertTriangleFilled className={classes.missing} />}
        lines={linesOf(Object.keys(missing))
          .filter(({ path, tab }) => tab && !problems[path])
          .map((line) => ({ ...line, text: nameOf(line.tab) }))}
        onReveal={onReveal}
      />
    </div>
  )
})

interface GroupProps {
  title: string
  icon: ReactNode
  lines: { path: string; field?: { label: string }; text?: string }[]
  onReveal: (path: string) => void
}

const Group = ({ title, icon, lines, onReveal }: GroupProps) =>
  lines.length > 0 && (
    <section>
      <Title order={2} size="h4">
        {title}
      </Title>
      {lines.map(({ path, field, text }) => (
        <div key={path} className={classes.line}>
          {icon}
          <div>
            {field && (
              <Anchor component="button" type="button" fz="sm" ta="start" onClick={() => onReveal(path)}>
                {field.label}
              </Anchor>
            )}
            <div>{text}</div>
          </div>
        </div>
      ))}
    </section>
  )
