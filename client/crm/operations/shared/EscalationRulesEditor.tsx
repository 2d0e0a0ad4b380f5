import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { useText } from '#client/crm/operations/copy.ts'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import {
  type EscalationDraft,
  goalOf,
  MOST_ESCALATION_MINUTES,
  MOST_ESCALATION_PEOPLE,
  MOST_ESCALATION_STEPS,
  nextEscalationDelay,
  type ServiceTargets,
} from '#common/crm/operations/serviceGoals.ts'

interface EscalationRulesEditorProps {
  value: readonly EscalationDraft[]
  /** The deadlines that the steps can follow. */
  targets: ServiceTargets
  onChange: (steps: EscalationDraft[]) => void
}

/** Who is told when a deadline is over, and how long after that. */
export function EscalationRulesEditor({ value: steps, targets, onChange }: EscalationRulesEditorProps) {
  const t = useText()
  const add = () =>
    onChange([
      ...steps,
      {
        id: newClientRequestId('step'),
        metric: 'RESOLUTION',
        delayMinutes: nextEscalationDelay(steps),
        recipient: 'OWNER',
        userEmails: [],
      },
    ])
  return (
    <fieldset className="grid justify-items-start gap-md">
      <legend className="rd-label">{t('Escalation rules')}</legend>
      <p className="type-caption text-muted">
        {t(
          'Notify the ticket owner or selected colleagues. Selection does not grant access; each recipient must already be allowed to view the ticket. New rules apply to new or explicitly revised commitments.',
        )}
        {!steps.length && ` ${t('Targets without custom steps use the basic owner reminder.')}`}
      </p>
      {steps.map((step, at) => (
        <StepFields
          key={step.id}
          step={step}
          hasTarget={!!goalOf(targets, step.metric)}
          number={at + 1}
          change={part => onChange(steps.with(at, { ...step, ...part }))}
          remove={() => onChange(steps.toSpliced(at, 1))}
        />
      ))}
      <Button type="button" variant="ghost" size="sm" disabled={steps.length >= MOST_ESCALATION_STEPS} onClick={add}>
        <RiridaPlus size={16} />
        {t('Add escalation step')}
      </Button>
    </fieldset>
  )
}

interface StepFieldsProps {
  step: EscalationDraft
  hasTarget: boolean
  number: number
  change: (part: Partial<EscalationDraft>) => void
  remove: () => void
}

function StepFields({ step, hasTarget, number, change, remove }: StepFieldsProps) {
  const t = useText()
  const { metric, delayMinutes, recipient, userEmails } = step
  return (
    <section className="service-step" aria-label={t('Step {0}', number)}>
      <header>
        <b>{t('Step {0}', number)}</b>
        <Button
          type="button"
          variant="ghost"
          size="sm"
          aria-label={t('Remove escalation step {0}', number)}
          onClick={remove}
        >
          {t('Remove')}
        </Button>
      </header>
      <ChoiceField
        label={t('Target for this step')}
        hint={hasTarget ? undefined : t('No minutes are set for this target, so nobody is notified.')}
        value={metric}
        onChange={metric => change({ metric })}
        options={[
          ['RESOLUTION', t('Resolution')],
          ['FIRST_RESPONSE', t('First response')],
        ]}
      />
      <FormField label={t('Elapsed minutes after deadline')}>
        <WholeNumberInput
          isField
          required
          max={MOST_ESCALATION_MINUTES}
          value={delayMinutes}
          onChange={delayMinutes => change({ delayMinutes })}
        />
      </FormField>
      <ChoiceField
        label={t('Escalation recipient')}
        value={recipient}
        onChange={recipient => change({ recipient, userEmails: [] })}
        options={[
          ['OWNER', t('Current ticket owner')],
          ['EXPLICIT_USERS', t('Selected colleagues')],
        ]}
      />
      {recipient === 'EXPLICIT_USERS' && (
        <Colleagues chosen={userEmails} onChange={userEmails => change({ userEmails })} />
      )}
    </section>
  )
}

function Colleagues({ chosen, onChange }: { chosen: string[]; onChange: (emails: string[]) => void }) {
  const t = useText()
  const { people, isLoading, error, reload } = useCrmPeople()
  const { members } = useMemberDirectory()
  return (
    <FormField label={t('Selected colleagues')} hint={!chosen.length && t('Select at least one colleague.')}>
      {!!error && (
        <Notice tone="danger" onRetry={reload}>
          {t('Your colleagues could not be loaded.')}
        </Notice>
      )}
      <PeopleMultiPicker
        fitTrigger
        showSelectedNames
        // Who was chosen before stays in sight, also if they do not use the CRM any more.
        members={members.filter(member => people.includes(member) || chosen.includes(member.email))}
        loading={isLoading}
        selectedEmails={chosen}
        maxSelected={MOST_ESCALATION_PEOPLE}
        ariaLabel={t('Find recipient by email')}
        secondaryLabel={t('People who use the CRM')}
        onClear={() => onChange([])}
        onToggle={email =>
          onChange(chosen.includes(email) ? chosen.filter(each => each !== email) : [...chosen, email])
        }
      />
    </FormField>
  )
}
