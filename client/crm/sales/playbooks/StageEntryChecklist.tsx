import { type ReactNode, useRef, useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { openParticipant } from '#client/crm/messaging/shared/openParticipant.ts'
import { FieldInput } from '#client/crm/records/shared/fields/FieldInput.tsx'
import { FieldText } from '#client/crm/records/shared/fields/FieldText.tsx'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { openFollowUpTask, openNewMeeting } from '#client/crm/records/shared/openFollowUpTask.ts'
import { useEditedRecord } from '#client/crm/records/shared/useEditedRecord.ts'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import { WaitingEditor } from '#client/crm/records/shared/WaitingEditor.tsx'
import { useText } from '#client/crm/sales/playbooks/copy.ts'
import { enterStage, readStageEntry } from '#client/crm/sales/playbooks/data.ts'
import { useAskedFields } from '#client/crm/sales/playbooks/useAskedFields.ts'
import type { StageMove } from '#client/crm/sales/shared/openStageEntry.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { CheckCircleGlyph } from '#client/ui/kit/glyphs.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { participantRoleLabels } from '#common/crm/messaging/mail/records.ts'
import type { CrmField } from '#common/crm/records/fields.ts'
import type * as functions from '#common/crm/sales/playbooks/functions.ts'
import type { StageEntry, StageRequirement } from '#common/crm/sales/playbooks/functions.ts'

type ChecklistProps = StageMove & { onClose: () => void }
const tellsOfEntry = ['CrmStagePlaybook', 'CrmCustomer', 'CrmProperty', 'Task', 'Meeting', 'CrmParticipant']

/** What a stage asks of a deal. What is missing can be given right here, and then the deal goes there. */
export default function StageEntryChecklist(props: ChecklistProps) {
  const { record_id, stage_id, onClose } = props
  const ofDeal = useEditedRecord('CrmRecord', record_id)
  const ofEntry = useAnswer(
    () => readStageEntry({ record_id, stage_id, __fresh: true }),
    ({ id, entity }) => id === record_id || tellsOfEntry.includes(entity),
    `${record_id} ${stage_id}`,
  )
  const { record: deal } = ofDeal
  const { answer: entry } = ofEntry
  if (!deal || !entry) {
    const { isLoading, error, reload } = deal ? ofEntry : ofDeal
    return <WaitingEditor from={{ isLoading, error, reload }} onClose={onClose} />
  }
  return <Checklist {...props} deal={deal} entry={entry} />
}

type Typed = Record<string, unknown> & { reason: string }

function Checklist({
  record_id,
  stage_id,
  onMoved,
  onClose,
  deal,
  entry,
}: ChecklistProps & { deal: RecordOf<'CrmRecord'>; entry: StageEntry }) {
  const t = useText()
  const { stages } = useRecordWords()
  const fields = new Map(useAskedFields().map(field => [field.name, field]))
  const [isPassing, setIsPassing] = useState(false)
  const list = useRef<HTMLUListElement>(null)
  const { playbook, requirements, canExcept, helpers = [] } = entry
  const missing = requirements.filter(({ isMet }) => !isMet)
  const asked = missing.flatMap(({ name = '', isClosed }) => {
    const field = fields.get(name)
    return field && !isClosed ? field : []
  })
  const begun: Typed = { currency: deal.currency, reason: '' }
  for (const { name, type } of asked) begun[name] = type === 'flag' ? false : ''
  const draft = useCrmDraft('CRM_RECORD', begun, `${record_id} ${stage_id}`)
  const { reason, ...values } = draft.fields
  const stage = stages.get(stage_id)?.name ?? ''

  const isGiven = ({ name, type }: CrmField) =>
    type === 'flag' || (type === 'money' ? !!Number(values[name]) : !!values[name])

  async function send(more: Partial<InputOf<typeof functions.enterStage>>) {
    await draft.request.send(enterStage, { record_id, stage_id, ...more }, deal.title)
    onMoved?.()
  }
  /** Pressed too early, it leads to the first thing that is missing. */
  function move() {
    const next = list.current?.querySelector<HTMLElement>('[data-missing] :is(input, textarea, button):enabled')
    next?.focus()
    if (next) return false
    const given = (some: readonly CrmField[]) => Object.fromEntries(some.map(({ name }) => [name, values[name]]))
    const ofDeal = asked.filter(({ own }) => !own)
    return send({
      ...given(ofDeal),
      ...(ofDeal.some(({ type }) => type === 'money') && { currency: String(values.currency) }),
      own: given(asked.filter(({ own }) => !!own)),
    })
  }
  const stay = (change: () => void) => () => {
    change()
    return false
  }

  if (isPassing && playbook)
    return (
      <DraftDialog
        title={t('Let it pass as it is?')}
        description={deal.title}
        saveLabel={t('Let it pass')}
        canSave={!!reason.trim()}
        draft={draft}
        save={() => send({ exception: { playbook_id: playbook.id, version: playbook.version, reason } })}
        otherAction={{ label: t('Back'), does: stay(() => setIsPassing(false)) }}
        onClose={onClose}
        className="md:w-[480px]"
      >
        <FormField label={t('Manager exception reason')} hint={t('Only for this deal. The timeline keeps the reason.')}>
          <Textarea
            // oxlint-disable-next-line jsx-a11y/no-autofocus -- nothing else is asked here
            autoFocus
            dir="auto"
            rows={3}
            maxLength={2000}
            value={reason}
            onChange={({ target }) => draft.update('reason', target.value)}
          />
        </FormField>
      </DraftDialog>
    )
  return (
    <DraftDialog
      title={t('Stage entry checklist')}
      description={t('“{0}” is still in “{1}”.', deal.title, stages.get(deal.stage_id ?? '')?.name ?? '—')}
      saveLabel={t('Move to {0}', stage)}
      canSave={!missing.some(({ isClosed }) => isClosed)}
      draft={draft}
      save={move}
      otherAction={
        canExcept && missing.length > 0 ? { label: t('Let it pass…'), does: stay(() => setIsPassing(true)) } : undefined
      }
      onClose={onClose}
      className="md:w-[480px]"
    >
      {playbook?.guidance && (
        <blockquote dir="auto" className="border-s-2 border-strong ps-md whitespace-pre-line text-muted">
          {playbook.guidance}
        </blockquote>
      )}
      {!missing.length && (
        <p>
          {playbook
            ? t('Visible requirements are satisfied.')
            : t('No entry requirements are configured for this stage.')}
        </p>
      )}
      <ul ref={list} className="flex flex-col gap-md">
        {requirements.map((requirement, at) => {
          const field = fields.get(requirement.name ?? '')
          return (
            <Requirement
              key={requirement.name ?? requirement.role ?? at}
              requirement={requirement}
              field={field}
              record={deal}
              helpers={helpers}
              isMissing={!requirement.isMet && !(field && asked.includes(field) && isGiven(field))}
            >
              {field && asked.includes(field) && (
                <FieldInput<Record<string, unknown>> field={field} values={values} onChange={draft.replace} />
              )}
            </Requirement>
          )
        })}
      </ul>
    </DraftDialog>
  )
}

interface RequirementProps {
  requirement: StageRequirement
  field?: CrmField
  record: RecordOf<'CrmRecord'>
  isMissing: boolean
  /** Who can fill in what the person may not. */
  helpers: readonly string[]
  /** Asks for what the field is to hold. */
  children: ReactNode
}

/** One thing that the stage asks for: what the deal has of it, or how to give it that. */
function Requirement({ requirement, field, record, isMissing, helpers, children }: RequirementProps) {
  const t = useText()
  const { titleOf } = useFieldWords()
  const canMeet = useWorkspaceAccess().may('meet.manage')
  const { language } = useLanguage()
  const { person } = useRecordWords()
  const { code, role, isMet, value } = requirement
  const isAction = code === 'ACTION_REQUIRED'
  const ofRole = role && pickLanguageText(language, ...participantRoleLabels[role])
  const name = ofRole ?? (isAction ? t('Next action') : field ? titleOf(field) : t('Required property'))
  if (isMet)
    return (
      <li className="flex items-center gap-sm text-muted">
        <CheckCircleGlyph className="flex-none text-success" aria-label={t('Done')} />
        <bdi className="w-[144px] flex-none">{name}</bdi>
        {field && <FieldText field={field} value={value} currency={record.currency} />}
      </li>
    )
  return (
    <li data-missing={isMissing || undefined}>
      {role ? (
        <fieldset>
          <legend className="rd-label">{name}</legend>
          <p className="mb-sm text-muted">{t('Somebody in this role has to take part.')}</p>
          <Button type="button" variant="outline" onClick={() => openParticipant({ record_id: record.id, role })}>
            {t('Add participant')}
          </Button>
        </fieldset>
      ) : isAction ? (
        <fieldset>
          <legend className="rd-label">{name}</legend>
          <p className="mb-sm text-muted">{t('An open task or future meeting is required.')}</p>
          <div className="flex gap-sm">
            <Button type="button" variant="outline" onClick={() => openFollowUpTask({ record_id: record.id })}>
              {t('Task')}
            </Button>
            {canMeet && (
              <Button type="button" variant="outline" onClick={() => openNewMeeting({ record_id: record.id })}>
                {t('Meeting')}
              </Button>
            )}
          </div>
        </fieldset>
      ) : (
        children || (
          <>
            <p className="rd-label">{field ? name : t('Required property unavailable')}</p>
            <p className="text-muted">
              {helpers.length
                ? t(
                    'You may not fill this in. {0} can.',
                    new Intl.ListFormat(language, { type: 'disjunction' }).format(
                      helpers.map(email => person(email).name),
                    ),
                  )
                : t('You may not fill this in. Ask whoever may.')}
            </p>
          </>
        )
      )}
    </li>
  )
}
