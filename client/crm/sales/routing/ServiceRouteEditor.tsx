/*
 * Shows the dialog in which somebody writes a routing configuration: the queue, the skills it asks
 * for, how fresh availability has to be, and a row for each agent. The form holds a draft in which
 * skills are plain text and numbers may be missing. On each render toRoute tries to turn that
 * draft into a route that can be saved, and the dialog lets people save only when it succeeds. The
 * rows keep no state of their own: they hand their changes up, and the editor puts a new list of
 * agents into the draft.
 */
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { DefinitionDialog } from '#client/crm/configuration/shared/DefinitionDialog.tsx'
import { useDefinition } from '#client/crm/configuration/shared/useDefinition.ts'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { useQueues } from '#client/crm/records/shared/useQueues.ts'
import { useText } from '#client/crm/sales/routing/copy.ts'
import { configureServiceRoute } from '#client/crm/sales/routing/data.ts'
import { type AgentDraft, MOST_AGENTS, toRoute, toRouteDraft } from '#client/crm/sales/routing/typedRoute.ts'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { RecordOf } from '#common/core/records.ts'

interface ServiceRouteEditorProps {
  /** Missing for a new one. */
  route?: RecordOf<'CrmServiceRoute'>
  onClose: () => void
}

/** Who can get the tickets of a queue: what they have to know, and how many each can have. */
export default function ServiceRouteEditor({ route, onClose }: ServiceRouteEditorProps) {
  const t = useText()
  // toRouteDraft fills the form. For no route it gives no queue, 120 minutes and no agents, which
  // toRoute refuses, so a new configuration cannot be saved until a queue and an agent are there.
  const definition = useDefinition('CrmServiceRoute', route, toRouteDraft, 'CrmServiceRouteVersion', {
    isPublished: true,
  })
  const { fields, update, request } = definition
  const { queues } = useQueues(fields.queueId)
  const { agents } = fields
  // Undefined as long as something is missing: the queue, the minutes, or the member or maximum of
  // one of the rows. A 0 counts as missing too. With two agents of whom one has no maximum, one
  // complete agent is left, 1 is less than 2, and the whole route is refused instead of saved
  // without that agent. The Persian name and the skills may stay empty.
  const typed = toRoute(fields)
  // A new row has no email yet, so it blocks saving until a member is chosen or the row is
  // removed. Its id is made here because there is no email to take it from, while rows of a saved
  // route use their email as id. That id does not follow later changes of the email, so a row
  // keeps its React key and its focus when another member is chosen.
  const add = () =>
    update('agents', [
      ...agents,
      { id: newClientRequestId('agent'), email: '', skills: '', maxOpen: 10, escalation: false },
    ])
  // typed is spread after the input of the dialog, so its values win where both have the same key.
  // canSave has to stay tied to typed: spreading undefined is no error, and the request would go
  // out without the queue and the agents.
  return (
    <DefinitionDialog
      title={route ? t('New routing version') : t('New routing configuration')}
      definition={definition}
      hasFixedKey
      canSave={!!typed}
      save={input => request.send(configureServiceRoute, { ...input, ...typed }, input.name)}
      onClose={onClose}
      className="rd-dialog--long md:w-[640px]"
    >
      <div className="grid gap-lg md:grid-cols-2">
        <FormField label={t('Persian name')}>
          <Input
            dir="rtl"
            lang="fa"
            maxLength={120}
            value={fields.labelFa}
            onChange={event => update('labelFa', event.target.value)}
          />
        </FormField>
        <ChoiceField
          label={t('Original support queue')}
          value={fields.queueId}
          options={queues.map(({ id, name }) => [id, name])}
          onChange={id => update('queueId', id)}
        />
        <FormField label={t('Required skills, separated by commas')}>
          <Input
            dir="auto"
            maxLength={1200}
            value={fields.requiredSkills}
            onChange={event => update('requiredSkills', event.target.value)}
          />
        </FormField>
        <FormField label={t('Availability freshness in minutes')}>
          <WholeNumberInput
            isField
            required
            max={1440}
            value={fields.availabilityMinutes}
            onChange={minutes => update('availabilityMinutes', minutes)}
          />
        </FormField>
      </div>
      {agents.map((agent, at) => (
        <AgentFields
          key={agent.id}
          agent={agent}
          number={at + 1}
          taken={agents.flatMap(({ id, email }) => (id === agent.id ? [] : email))}
          change={part => update('agents', agents.with(at, { ...agent, ...part }))}
          remove={() => update('agents', agents.toSpliced(at, 1))}
        />
      ))}
      <div>
        <Button type="button" variant="outline" size="sm" disabled={agents.length >= MOST_AGENTS} onClick={add}>
          <RiridaPlus size={16} />
          {t('Add agent')}
        </Button>
      </div>
    </DefinitionDialog>
  )
}

interface AgentFieldsProps {
  agent: AgentDraft
  /**
   * Counts from 1 and is only read out in the legend. It shifts when an earlier row is removed, so
   * the row is told apart by its id instead.
   */
  number: number
  /** Those who stand there already. */
  taken: readonly string[]
  /**
   * Takes only what changed; the editor lays it over the rest of the agent.
   */
  change: (part: Partial<AgentDraft>) => void
  remove: () => void
}

function AgentFields({ agent, number, taken, change, remove }: AgentFieldsProps) {
  const t = useText()
  // A member is offered if they are in this list and no other row has them. The test is
  // people.includes, which compares objects and not emails, so this list and the directory have to
  // hold the same member objects.
  const { people, isLoading } = useCrmPeople()
  const { everybody } = useMemberDirectory()
  const { email, skills, maxOpen, escalation } = agent
  // No email means that nobody is chosen. Toggling the chosen member off and clearing the picker
  // both set it back to an empty text, which keeps the row but makes the route impossible to save.
  return (
    <fieldset className="border-border relative grid gap-md border-t pt-md md:grid-cols-[minmax(0,1fr)_minmax(0,1fr)_152px]">
      <legend className="sr-only">{t('Agent {0}', number)}</legend>
      <FormField label={t('Original member')}>
        <PeopleMultiPicker
          selectionMode="single"
          fitTrigger
          // Whoever was chosen before stays in sight, also if they do not use the CRM any more.
          members={everybody.filter(
            member => member.email === email || (people.includes(member) && !taken.includes(member.email)),
          )}
          loading={isLoading}
          selectedEmails={email ? [email] : []}
          ariaLabel={t('Choose permitted member')}
          onToggle={(next, isSelected) => change({ email: isSelected ? next : '' })}
          onClear={() => change({ email: '' })}
        />
      </FormField>
      <FormField label={t('Skills, separated by commas')}>
        <Input dir="auto" maxLength={1200} value={skills} onChange={event => change({ skills: event.target.value })} />
      </FormField>
      <FormField label={t('Maximum open tickets')}>
        <WholeNumberInput isField required max={1000} value={maxOpen} onChange={maxOpen => change({ maxOpen })} />
      </FormField>
      <div className="flex items-center justify-between md:col-span-3">
        <Checkbox checked={escalation} onCheckedChange={escalation => change({ escalation })}>
          {t('Eligible for escalation')}
        </Checkbox>
        <RiridaIconButton label={t('Remove agent from this version')} onClick={remove}>
          <CloseGlyph />
        </RiridaIconButton>
      </div>
    </fieldset>
  )
}
