import { type ReactNode, useId, useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/templates/shared/setup/copy.ts'
import { LazyWorkspaceCreationPreview } from '#client/templates/shared/setup/LazyWorkspaceCreationPreview.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { DialogFooter } from '#client/ui/kit/Dialog.tsx'
import { Progress } from '#client/ui/kit/Progress.tsx'
import { CreationPreviewLayout } from '#client/ui/preview/CreationPreviewLayout.tsx'
import { useMobileLayerHistory } from '#client/ui/viewport/mobileLayerHistory.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import { chosenContent, type OnboardingChoices } from '#common/templates/onboardingChoices.ts'
import { onboardingTemplates } from '#common/templates/onboardingTemplates.ts'

const steps = ['lists', 'fields', 'tasks', 'review'] as const
type Part = Exclude<(typeof steps)[number], 'review'>

export interface SetupChoices extends OnboardingChoices {
  /** They want to invite people as soon as the workspace is there. */
  inviteAfterCreate: boolean
}

interface WorkspaceSetupWizardProps {
  /** What is known of the workspace, for the picture of it. */
  workspace: { name: string; logo_url?: string }
  /** What was chosen before the person went back to an earlier question. */
  initialChoices?: SetupChoices
  /** The workspace is being created. */
  busy: boolean
  /** Leaves the questions, and takes along what was answered. */
  onBack: (choices: SetupChoices) => void
  onDone: (choices: SetupChoices) => void
  /** What stands between the questions and the buttons, such as why it has failed. */
  children?: ReactNode
}

const template = onboardingTemplates.find(({ id }) => id === 'projects')!
const offers = {
  lists: template.lists.map(({ name }) => name),
  fields: template.fields.map(({ label }) => label),
  tasks: template.lists[0].tasks.map(([title]) => title),
} satisfies Record<Part, unknown>

const moveFocus = (heading: HTMLElement | null) => heading?.focus()

/** Asks what a new workspace begins with: for each thing a step that shows it, and at the end all of it once more. */
export default function WorkspaceSetupWizard(props: WorkspaceSetupWizardProps) {
  const { workspace, initialChoices, busy, onBack, onDone, children } = props
  const t = useText()
  const { language } = useLanguage()
  const progressId = useId()
  const [at, setAt] = useState(0)
  const [choices, setChoices] = useState<SetupChoices>({
    lists: false,
    fields: false,
    tasks: false,
    inviteAfterCreate: false,
    ...initialChoices,
    skip: false,
    templateId: template.id,
    language,
  })
  const step = steps[at]!
  useMobileLayerHistory(at > 0, () => setAt(0))
  useMobileLayerHistory(at > 1, () => setAt(1))
  useMobileLayerHistory(at > 2, () => setAt(2))

  const headings = {
    lists: t('Begin with a few lists?'),
    fields: t('Add fields for your tasks?'),
    tasks: t('Add two example tasks?'),
    review: t('This is what you get'),
  }
  function answer(part: Part, isWanted: boolean) {
    setChoices({ ...choices, [part]: isWanted })
    setAt(at + 1)
  }
  const countOf = (part: Part) => (choices[part] ? formatNumber(offers[part].length, language) : t('Skip'))

  const content = chosenContent(choices)
  const preview = (
    <LazyWorkspaceCreationPreview
      name={workspace.name}
      logoUrl={workspace.logo_url}
      pack={choices.lists ? content : undefined}
      ownTasks={content.tasks.length}
    />
  )
  return (
    <>
      <div className="mt-md grid gap-md">
        <CreationPreviewLayout preview={preview}>
          <div className="grid gap-xs">
            <span id={progressId} className="type-caption text-muted">
              {t('Step {0} of {1}', at + 1, steps.length)}
            </span>
            <Progress value={((at + 1) / steps.length) * 100} aria-label={t('Workspace setup progress')} />
          </div>
          <h3 key={step} ref={moveFocus} tabIndex={-1} aria-describedby={progressId} className="type-h3 outline-0">
            {headings[step]}
          </h3>
          {step === 'review' ? (
            <>
              <dl className="grid grid-cols-[auto_1fr] gap-x-lg gap-y-xs">
                <dt className="text-muted">{t('Template')}</dt>
                <dd>{t('Start from scratch')}</dd>
                <dt className="text-muted">{t('Lists')}</dt>
                <dd>{countOf('lists')}</dd>
                <dt className="text-muted">{t('Fields')}</dt>
                <dd>{countOf('fields')}</dd>
                <dt className="text-muted">{t('Example tasks')}</dt>
                <dd>{countOf('tasks')}</dd>
              </dl>
              <Checkbox
                checked={choices.inviteAfterCreate}
                disabled={busy}
                onCheckedChange={inviteAfterCreate => setChoices({ ...choices, inviteAfterCreate })}
              >
                {t('Invite teammates after creating this workspace')}
                <span className="block type-caption text-muted">
                  {t(
                    'The workspace is created first. Then you can choose people and access in the usual invitation form, or do this later from People.',
                  )}
                </span>
              </Checkbox>
            </>
          ) : (
            <ul className="grid list-disc gap-xs ps-lg">
              {offers[step].map(text => (
                <li key={text[0]}>{pickLanguageText(language, ...text)}</li>
              ))}
            </ul>
          )}
          {children}
        </CreationPreviewLayout>
      </div>
      <DialogFooter>
        <Button
          variant="ghost"
          className="me-auto"
          disabled={busy}
          onClick={() => (at ? setAt(at - 1) : onBack(choices))}
        >
          {t('Back')}
        </Button>
        <Button variant="ghost" disabled={busy} onClick={() => onDone({ ...choices, skip: true })}>
          {t('Skip all')}
        </Button>
        {busy ? (
          <Button busy>{t('Creating…')}</Button>
        ) : step === 'review' ? (
          <Button onClick={event => event.detail < 2 && onDone(choices)}>{t('Create workspace')}</Button>
        ) : (
          // The second click of a double one was meant for the question before.
          <>
            <Button variant="secondary" onClick={event => event.detail < 2 && answer(step, false)}>
              {t('Skip')}
            </Button>
            <Button onClick={event => event.detail < 2 && answer(step, true)}>{t('Add these')}</Button>
          </>
        )}
      </DialogFooter>
    </>
  )
}
