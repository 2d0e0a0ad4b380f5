/*
 * Shows a model's proposal for one record and offers the ways to carry it on. Nothing is saved
 * from here: each button puts the proposal into a note, the record's form, an email or a task,
 * where somebody still has to save or send it. Which button appears depends on the kind that was
 * asked for, on what the proposal contains and on the right to edit the record. A task draft that
 * somebody has begun is replaced only after they agree.
 */
import { useRecord } from '#client/core/data/useRecord.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import {
  begunTask,
  takeIntoEditor,
  takeIntoMail,
  takeIntoNote,
  takeIntoTask,
} from '#client/crm/assistance/applyProposal.ts'
import { useText } from '#client/crm/assistance/copy.ts'
import { useContactPoints } from '#client/crm/customers/shared/useContactPoints.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { useRecordLevel } from '#client/crm/records/shared/useRecordLevel.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import type { AssistanceKind } from '#common/crm/assistance/assistance.ts'
import type { AssistanceProposal } from '#common/crm/assistance/functions.ts'
import { recordStatusLabel } from '#common/crm/records/recordLabels.ts'
import { sectionOfRecord } from '#common/crm/records/records.ts'

interface AssistanceAnswerProps {
  record: RecordOf<'CrmRecord'>
  /**
   * The kind that this proposal was asked for, which may differ from what is selected in the panel
   * by now.
   */
  kind: AssistanceKind
  proposal: AssistanceProposal
}

/** What a model proposes, and the way to where people save that. */
export function AssistanceAnswer({ record, kind, proposal }: AssistanceAnswerProps) {
  const t = useText()
  const { language } = useLanguage()
  const { open } = useCrmPage()
  // Gates every button below. Somebody who may only read the record still sees the suggestion
  // itself.
  const { canEdit } = useRecordLevel(record)
  const { record: customer } = useRecord('CrmCustomer', record.customer_id)
  const { text, subject, status, priority, actions = [] } = proposal
  // The customer's first email address. Without one it stays empty, and the message opens as
  // "mailto:?subject=…" with the recipient left to fill in.
  const email = useContactPoints(customer).find(point => point.kind === 'EMAIL')?.value ?? ''
  const { confirm } = useAppDialogs()
  async function makeTask(action: NonNullable<AssistanceProposal['actions']>[number]) {
    // Read at the moment of the click, so it includes what was typed since the last render. An
    // empty string means that nothing has been begun, and the question is skipped.
    const begun = begunTask(record)
    const isSure =
      !begun ||
      (await confirm({
        title: t('Replace the task that you have begun?'),
        emphasis: begun,
        description: t('Its title and its description have not been saved.'),
        confirmLabel: t('Replace'),
        tone: 'danger',
      }))
    if (isSure) takeIntoTask(record, action)
  }
  // Status and priority as people know them, in one line. It stands as the heading only when the
  // proposal has no subject, and the button into the form needs it to be non-empty.
  const suggested = joinFacts([status, priority].map(value => value && recordStatusLabel(value, language)))
  return (
    <section aria-label={t('Suggestion')} className="grid justify-items-start gap-md">
      <h2 className="type-h3">{t('Suggestion')}</h2>
      {(subject || suggested) && (
        <p className="font-medium">
          <bdi>{subject || suggested}</bdi>
        </p>
      )}
      {text && (
        <p dir="auto" className="w-full break-words whitespace-pre-wrap ltr:text-left rtl:text-right">
          {text}
        </p>
      )}
      {kind === 'SUMMARY' && canEdit && (
        <Button
          variant="secondary"
          onClick={() => {
            // The other three helpers open their form themselves; this one only stores the draft,
            // so the record is opened right after it. An empty text leaves a begun note without an
            // addition.
            takeIntoNote(record, text ?? '')
            open({ section: sectionOfRecord(record.kind), record: record.id })
          }}
        >
          {t('Go on with it as a note')}
        </Button>
      )}
      {kind === 'CLASSIFICATION' && canEdit && suggested && (
        <Button variant="secondary" onClick={() => takeIntoEditor(record, proposal)}>
          {t('Go on in the form')}
        </Button>
      )}
      {kind === 'DRAFT' && canEdit && (
        <Button variant="secondary" onClick={() => takeIntoMail(record, email, proposal)}>
          {t('Go on as an email')}
        </Button>
      )}
      {actions.length > 0 && (
        <ul className="grid w-full gap-sm">
          {actions.map((action, at) => (
            // oxlint-disable-next-line react/no-array-index-key -- they never change
            <li key={at} className="flex items-start justify-between gap-md">
              <div dir="auto" className="min-w-0 flex-1 ltr:text-left rtl:text-right">
                <p className="font-medium">{action.title}</p>
                {action.description && <p className="text-muted">{action.description}</p>}
              </div>
              {canEdit && (
                <Button
                  size="sm"
                  variant="secondary"
                  aria-label={`${t('Make a task')}: ${action.title}`}
                  onClick={() => void makeTask(action)}
                >
                  {t('Make a task')}
                </Button>
              )}
            </li>
          ))}
        </ul>
      )}
    </section>
  )
}
