import { type ReactNode, useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { isRefusedAccess } from '#client/core/http/requestErrors.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/dashboards/simple/copy.ts'
import { type Starter, starterPageWidgets } from '#client/dashboards/simple/starterPageWidgets.ts'
import { useBookAtOpening } from '#client/dashboards/simple/useBookAtOpening.ts'
import { usePinTitles } from '#client/dashboards/simple/usePinTitles.ts'
import { useWorkReportScopes } from '#client/planning/shared/useWorkReportScopes.ts'
import { ChoiceCards } from '#client/ui/kit/ChoiceCards.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { parseSimpleDashboardLayout } from '#common/dashboards/sharedLayout.ts'
import { LONGEST_PAGE_TITLE } from '#common/dashboards/simple/limits.ts'
import type { SimpleWidgetItem } from '#common/dashboards/simple/widgets.ts'
import { availableHomeWidgets } from '#common/dashboards/simpleHome.ts'

interface NewPageDialogProps {
  /** What somebody has handed on as a link. Without it people choose what the page begins with. */
  layout?: string
  onClose: () => void
}

export default function NewPageDialog({ layout, onClose }: NewPageDialogProps) {
  const access = useWorkspaceAccess()
  const { user } = useAuth()
  const titles = usePinTitles()
  const about = { access, email: user?.email ?? '', titles }
  if (layout !== undefined) return <SharedPageDialog layout={layout} about={about} onClose={onClose} />
  return availableHomeWidgets(access).includes('tasks') ? (
    <WorkersPageDialog about={about} onClose={onClose} />
  ) : (
    <StarterPageDialog starters={['blank', 'personal']} about={about} onClose={onClose} />
  )
}

interface DialogProps {
  about: Parameters<typeof starterPageWidgets>[1]
  onClose: () => void
}

function SharedPageDialog({ layout, about, onClose }: DialogProps & { layout: string }) {
  const t = useText()
  const [name, setName] = useState(t('Shared layout'))
  const widgets = parseSimpleDashboardLayout(layout, about.access, about.email, about.titles)
  return (
    <PageDialog
      title={t('Shared layout')}
      name={name}
      setName={setName}
      widgets={widgets.length ? widgets : undefined}
      onClose={onClose}
    >
      <p className="text-muted">
        {widgets.length
          ? t('It becomes a page of your own, about your own work.')
          : t('This link holds no widgets that you can use.')}
      </p>
    </PageDialog>
  )
}

/** For whoever sees work in figures: some of them also that of a team. */
function WorkersPageDialog({ about, onClose }: DialogProps) {
  const t = useText()
  const { answer: scopes, error, reload } = useWorkReportScopes()
  const hasTeam = scopes?.workspace_wide || !!scopes?.teams.length
  return (
    <StarterPageDialog
      starters={['blank', 'personal', 'insights', 'planning', ...(hasTeam ? (['team'] as const) : [])]}
      about={{ ...about, scopes }}
      onClose={onClose}
    >
      {!!error && !scopes && !isRefusedAccess(error) && (
        <Notice onRetry={reload}>{t('Your teams could not be read.')}</Notice>
      )}
    </StarterPageDialog>
  )
}

interface StarterPageDialogProps extends DialogProps {
  starters: Starter[]
  children?: ReactNode
}

function StarterPageDialog({ starters, about, onClose, children }: StarterPageDialogProps) {
  const t = useText()
  const [name, setName] = useState('')
  const [wanted, setWanted] = useState<Starter>('blank')
  const chosen = starters.includes(wanted) ? wanted : 'blank'
  const words = {
    blank: [t('Blank page'), t('Choose every widget yourself.')],
    personal: [t('My day'), t('Tasks, inbox, meetings and a clock.')],
    insights: [t('Work in figures'), t('Where your tasks stand, and what is late.')],
    planning: [t('Planning'), t('Deadlines, late work and what has no date.')],
    team: [t('My team'), t('Your day, and how much everybody has to do.')],
  } as const
  const nameOf = (starter: Starter) => (starter === 'blank' ? '' : words[starter][0])

  function choose(next: Starter) {
    setWanted(next)
    if (!name || name === nameOf(chosen)) setName(nameOf(next))
  }
  return (
    <PageDialog
      title={t('New page')}
      name={name}
      setName={setName}
      widgets={starterPageWidgets(chosen, about)}
      onClose={onClose}
    >
      <ChoiceCards
        label={t('Start with')}
        value={chosen}
        onValueChange={choose}
        options={starters.map(value => ({ value, title: words[value][0], description: words[value][1] }))}
      />
      {children}
    </PageDialog>
  )
}

interface PageDialogProps {
  title: string
  name: string
  setName: (name: string) => void
  /** Without these there is nothing to add. */
  widgets?: SimpleWidgetItem[]
  onClose: () => void
  children: ReactNode
}

function PageDialog({ title, name, setName, widgets, onClose, children }: PageDialogProps) {
  const t = useText()
  const { book, isStale, save, goSlide } = useBookAtOpening()
  async function add() {
    const id = newClientRequestId('page')
    await save([...book.pages, { id, title: name.trim(), hidden: false, widgets: widgets! }])
    goSlide(id)
  }
  return (
    <FormDialog
      title={title}
      saveLabel={t('New page')}
      canSave={!!name.trim() && !!widgets && !isStale}
      save={add}
      onClose={onClose}
    >
      <FormField label={t('Name')}>
        <Input maxLength={LONGEST_PAGE_TITLE} value={name} onChange={event => setName(event.target.value)} />
      </FormField>
      {children}
    </FormDialog>
  )
}
