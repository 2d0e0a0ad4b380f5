import '#client/crm/commercial/approval/approval.css'
import { type SubmitEvent, useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { ApprovalConditions } from '#client/crm/commercial/approval/ApprovalConditions.tsx'
import { ApprovalPolicyHistoryDialog } from '#client/crm/commercial/approval/ApprovalPolicyHistoryDialog.tsx'
import { ApprovalReviewers } from '#client/crm/commercial/approval/ApprovalReviewers.tsx'
import { useText } from '#client/crm/commercial/approval/copy.ts'
import { publishPolicy, reviewPolicy } from '#client/crm/commercial/approval/data.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { TimeZonePicker } from '#client/ui/pickers/TimeZonePicker.tsx'
import { CrmCurrentVersionNotice } from '#client/ui/requests/CrmCurrentVersionNotice.tsx'
import { DraftFooter } from '#client/ui/requests/DraftFooter.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'
import { type ApprovalRules, type Combination, usualDocumentRules } from '#common/crm/commercial/approval/records.ts'
import { QUOTATION_STATUSES, type RecordStatus, recordStatusLabel } from '#common/crm/records/recordLabels.ts'

const newPolicy: ApprovalRules = {
  enabled: false,
  timezone: '',
  conditionMode: 'ANY',
  approvalMode: 'ANY',
  allowSelfApproval: false,
  documentRules: null,
  conditions: [],
  reviewers: [],
}

/** Which quotations colleagues approve before they are issued, who these are, and how long quotations are changed. */
export default function ApprovalPolicySection() {
  const t = useText()
  const { records, isLoading, error, reload } = useRecords('CrmApprovalPolicy', { limit: 1 })
  const [isHistory, setIsHistory] = useState(false)
  const [policy] = records
  return (
    <AppPage size="narrow">
      <CrmPageHeader
        title={t('Quotation approval policy')}
        description={t('Which quotations colleagues approve before a customer gets them.')}
        actions={
          !!policy?.version && (
            <Button variant="outline" size="sm" onClick={() => setIsHistory(true)}>
              {t('Approval policy history')}
            </Button>
          )
        }
      />
      {!policy && (isLoading || error) ? (
        error ? (
          <UnreadRecords error={error} reload={reload} />
        ) : (
          <WaitingRows className="h-row" count={6} />
        )
      ) : (
        <ApprovalPolicyForm policy={policy} />
      )}
      {isHistory && policy && <ApprovalPolicyHistoryDialog policy={policy} onClose={() => setIsHistory(false)} />}
    </AppPage>
  )
}

function ApprovalPolicyForm({ policy }: { policy?: RecordOf<'CrmApprovalPolicy'> }) {
  const t = useText()
  const { language } = useLanguage()
  const mayChange = useCrmGate().access?.capabilities.configure
  const draft = useCrmDraft('CRM_CONFIGURATION', policy?.current ?? newPolicy, 'CrmApprovalPolicy')
  const { fields, update } = draft
  const { documentRules, conditions, reviewers } = fields
  const combinations = [
    ['ANY', t('One of them is enough')],
    ['ALL', t('All of them')],
  ] as const satisfies [Combination, string][]
  const asked = useSettled(JSON.stringify(fields), 400)
  const changes = useAnswer(() => reviewPolicy(JSON.parse(asked) as ApprovalRules), undefined, asked)
  const setRules = (change: Partial<typeof usualDocumentRules>) =>
    update('documentRules', { ...usualDocumentRules, ...documentRules, ...change })
  const toggleStatus = (status: RecordStatus, isOn: boolean) => {
    const others = (documentRules ?? usualDocumentRules).editableStatuses.filter(each => each !== status)
    setRules({ editableStatuses: isOn ? [...others, status] : others })
  }

  async function save(event: SubmitEvent) {
    event.preventDefault()
    const about = { id: policy?.id, revision: policy?.record_revision, review: changes.answer?.review }
    const isPublished = await draft.run(publishPolicy, { ...fields, ...about }, t('Quotation approval policy'))
    if (!isPublished) changes.refresh()
  }
  return (
    <form className="flex flex-col gap-xl" onSubmit={event => void save(event)}>
      <CrmCurrentVersionNotice draft={draft} />
      <fieldset disabled={draft.isLocked || !mayChange} className="flex flex-col gap-xl">
        <label className="flex items-center gap-md">
          <Switch checked={fields.enabled} onCheckedChange={isOn => update('enabled', isOn)} />
          <span className="font-medium">{t('Quotations need an approval')}</span>
        </label>
        <section className="flex flex-col gap-md">
          <h2 className="type-h3">{t('When')}</h2>
          <ApprovalConditions conditions={conditions} onChange={next => update('conditions', next)} />
          {conditions.length > 1 && (
            <ChoiceField
              className="max-w-[320px]"
              label={t('Of these conditions')}
              value={fields.conditionMode}
              options={combinations}
              onChange={next => update('conditionMode', next)}
            />
          )}
        </section>
        <section className="flex flex-col gap-md">
          <h2 className="type-h3">{t('Who decides')}</h2>
          <ApprovalReviewers reviewers={reviewers} onChange={next => update('reviewers', next)} />
          {reviewers.length > 1 && (
            <ChoiceField
              className="max-w-[320px]"
              label={t('Of these people')}
              value={fields.approvalMode}
              options={combinations}
              onChange={next => update('approvalMode', next)}
            />
          )}
          <Checkbox checked={fields.allowSelfApproval} onCheckedChange={next => update('allowSelfApproval', next)}>
            {t('They may approve what they have written themselves')}
          </Checkbox>
        </section>
        <section className="flex flex-col gap-md">
          <h2 className="type-h3">{t('Editing rules')}</h2>
          <Checkbox
            checked={!!documentRules}
            onCheckedChange={isOn => update('documentRules', isOn ? usualDocumentRules : null)}
          >
            {t('Limit how long quotations get new versions')}
          </Checkbox>
          {documentRules && (
            <>
              <fieldset className="flex flex-wrap gap-x-lg gap-y-sm" aria-label={t('In these states')}>
                {([...QUOTATION_STATUSES, 'VOIDED'] as const).map(status => (
                  <Checkbox
                    key={status}
                    checked={documentRules.editableStatuses.includes(status)}
                    onCheckedChange={isOn => toggleStatus(status, isOn)}
                  >
                    {recordStatusLabel(status, language)}
                  </Checkbox>
                ))}
              </fieldset>
              <FormField
                className="max-w-[320px]"
                label={t('Working days since the first version')}
                hint={t('Empty: no time limit')}
              >
                <WholeNumberInput
                  isField
                  max={3650}
                  value={documentRules.maxEditDays}
                  onChange={maxEditDays => setRules({ maxEditDays })}
                />
              </FormField>
              <Checkbox
                checked={documentRules.allowDuplicateProducts}
                onCheckedChange={allowDuplicateProducts => setRules({ allowDuplicateProducts })}
              >
                {t('A product may stand in more than one item')}
              </Checkbox>
            </>
          )}
          <FormField
            className="max-w-[320px]"
            label={t('Time zone')}
            hint={fields.timezone ? undefined : t('Until one is chosen, that of the workspace counts.')}
          >
            <TimeZonePicker value={fields.timezone} onChange={zone => update('timezone', zone)} />
          </FormField>
        </section>
      </fieldset>
      {mayChange ? (
        <>
          {draft.isChanged && <WhatChanges changes={changes} />}
          <DraftFooter
            draft={draft}
            saveLabel={t('Publish')}
            canSave={draft.isChanged && (!fields.enabled || reviewers.length > 0)}
          />
        </>
      ) : (
        <p className="text-muted">{t('Whoever configures the CRM changes this.')}</p>
      )}
    </form>
  )
}

function WhatChanges({ changes }: { changes: ReturnType<typeof useAnswer<Awaited<ReturnType<typeof reviewPolicy>>>> }) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const { answer, error, reload } = changes
  if (!answer) return <ErrorNotice error={error} onRetry={reload} />
  const say = (number: number) => decimal(String(number))
  const { drafts, neededNow, neededThen, ending } = answer
  return (
    <Notice tone="info">
      {drafts > 0 &&
        t(
          'Newest drafts that then need an approval: {1} of {0}. Now it is {2}.',
          say(drafts),
          say(neededThen),
          say(neededNow),
        )}
      {ending > 0 && ` ${t('Requests that end, and have to be made again: {0}', say(ending))}`}
      {!drafts && !ending && t('No quotation is waiting to be issued: it counts for all that come.')}
    </Notice>
  )
}
