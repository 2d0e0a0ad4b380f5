import { useState } from 'react'
import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useText } from '#client/crm/operations/copy.ts'
import { serviceAction, servicePreview } from '#client/crm/operations/data.ts'
import type { ServiceDecision } from '#client/crm/operations/openServiceAction.ts'
import { ReplyChoice } from '#client/crm/operations/ReplyChoice.tsx'
import { ServiceGoalsSummary } from '#client/crm/operations/ServiceGoalsSummary.tsx'
import { useServiceWords } from '#client/crm/operations/useServiceWords.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'
import type { ServicePreview } from '#common/crm/operations/functions.ts'
import { hasTargets } from '#common/crm/operations/serviceGoals.ts'

/** A decision about the service time of a ticket, with its reason. New targets are reviewed before they count. */
export default function ServiceActionDialog(props: ServiceDecision & { onClose: () => void }) {
  const { record_id, title, action, account, onClose } = props
  const t = useText()
  const { language } = useLanguage()
  const mayConfigure = !!useCrmGate().access?.capabilities.configure
  const { actions } = useServiceWords()
  const draft = useCrmDraft(
    'CRM_SERVICE',
    { evidence: '', asks_reply: false, reply_id: '' },
    `${action} ${record_id} ${account?.id ?? ''}`.trim(),
  )
  const { request, fields, update } = draft
  const [preview, setPreview] = useState<ServicePreview>()
  const [isReviewing, setIsReviewing] = useState(false)
  /** The server has refused what was reviewed. */
  const [isOutdated, setIsOutdated] = useState(false)
  const [problem, setProblem] = useState<unknown>()
  const evidence = fields.evidence.trim()
  const isResponse = action === 'RECORD_RESPONSE'
  const isReply = action === 'CONFIRM_REPLY'
  const { asks_reply, reply_id } = fields
  const waiting = useRecords(
    'CrmServiceCommitment',
    isReply ? { query: { record_id }, sort: '-episode', limit: 1 } : null,
  ).records[0]
  const request_id = waiting?.paused_request_id ?? undefined
  const hasNoTargets = action === 'ENROLL' && !!preview && !hasTargets(preview)

  async function review() {
    setIsReviewing(true)
    setProblem(undefined)
    try {
      setPreview(await servicePreview({ record_id, account_id: account?.id }))
    } catch (error) {
      setProblem(error)
    }
    setIsReviewing(false)
  }
  async function save() {
    try {
      const { reviewHash } = preview ?? {}
      const decided = {
        record_id,
        action,
        account_id: account?.id,
        evidence,
        reviewHash,
        ...(isResponse && asks_reply && { asks_reply }),
        ...(isReply && { request_id, reply_id }),
      }
      await request.send(serviceAction, decided, title)
    } catch (error) {
      // The targets may not be those any more that stand here.
      setPreview(undefined)
      setIsOutdated(!!preview)
      throw error
    }
  }
  return (
    <DraftDialog
      title={account ? t('Apply the agreement “{0}”', account.name) : actions[action]}
      description={
        account
          ? t(
              'The ticket keeps these hours and targets, whatever is agreed later. Only those who know of the agreement read your reason.',
            )
          : t('The time and supporting evidence are retained in this ticket’s history.')
      }
      saveLabel={t('Save decision')}
      canSave={
        !!evidence && !isReviewing && (isReply ? !!request_id && !!reply_id : isResponse || !!preview) && !hasNoTargets
      }
      draft={draft}
      save={save}
      onClose={onClose}
    >
      {isReply ? (
        <ReplyChoice
          record_id={record_id}
          request_id={request_id}
          value={reply_id}
          onChange={next => update('reply_id', next)}
        />
      ) : isResponse ? (
        <>
          <p className="text-muted">
            {t(
              'Use this for a real human response by phone or another channel outside CRM. The response is measured when recorded; drafts and automated messages do not qualify.',
            )}
          </p>
          <Checkbox checked={asks_reply} onCheckedChange={on => update('asks_reply', on)}>
            {t('This response asks the customer for information or a reply')}
          </Checkbox>
        </>
      ) : (
        <>
          <p className="text-muted">
            {t(
              'Elapsed service time and previous breaches are retained. Changing the queue alone does not change this ticket’s deadlines.',
            )}
          </p>
          <Button type="button" variant="outline" className="self-start" busy={isReviewing} onClick={review}>
            {isOutdated
              ? t('Review current state again')
              : account
                ? t('Review its hours and targets')
                : t('Review current queue hours and targets')}
          </Button>
          <ErrorNotice error={problem} />
          {hasNoTargets ? (
            <Notice
              action={
                mayConfigure && (
                  <Link className="font-medium text-primary" to={createPageUrl('CRM', { section: 'configuration' })}>
                    {pickLanguageText(language, ...titleOfCrmSection('configuration'))}
                  </Link>
                )
              }
            >
              {t('The queue of this ticket has no service targets.')}
            </Notice>
          ) : (
            preview && <ServiceGoalsSummary goals={preview} />
          )}
        </>
      )}
      <FormField label={t('Evidence and reason')}>
        <Textarea
          dir="auto"
          rows={3}
          maxLength={4000}
          value={fields.evidence}
          onChange={event => update('evidence', event.target.value)}
        />
      </FormField>
    </DraftDialog>
  )
}
