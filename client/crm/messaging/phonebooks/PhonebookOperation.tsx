import { useState } from 'react'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/messaging/phonebooks/copy.ts'
import { cancelPhonebookOperation, reconcilePhonebookOperation } from '#client/crm/messaging/phonebooks/data.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { crmErrorMessage } from '#client/ui/requests/crmErrorMessage.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { PhonebookOperationState } from '#common/crm/messaging/phonebooks/records.ts'

interface PhonebookOperationProps {
  operation: RecordOf<'PhonebookOperation'>
  group?: RecordOf<'PhonebookGroup'>
}

/** What has become of a number that somebody has written into a phone book. */
export function PhonebookOperation({ operation, group }: PhonebookOperationProps) {
  const t = useText()
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState<unknown>()
  const { id: operation_id, state, phone, created_date } = operation
  const labels: Record<PhonebookOperationState, string> = {
    QUEUED: t('Queued before submission'),
    SUBMITTING: t('Submission started; do not repeat'),
    UNKNOWN: t('Unconfirmed; reconcile original write'),
    CONFIRMED: t('Provider projection confirmed'),
    CONFLICT: t('External edit conflict; review again'),
    REJECTED: t('Provider rejected the write'),
    NOT_SUBMITTED: t('Not submitted'),
    CANCELLED: t('Cancelled before submission'),
  }
  const actions: { [State in PhonebookOperationState]?: [string, typeof cancelPhonebookOperation] } = {
    QUEUED: [t('Cancel before submission'), cancelPhonebookOperation],
    UNKNOWN: [t('Reconcile original write'), reconcilePhonebookOperation],
  }
  const [label, does] = actions[state] ?? []
  async function act() {
    setIsBusy(true)
    setProblem(undefined)
    await does?.({ operation_id }).catch(setProblem)
    setIsBusy(false)
  }
  return (
    <li className="grid gap-xs">
      <div className="flex flex-wrap items-center gap-x-md">
        <div className="min-w-0 flex-1">
          <output>{labels[state]}</output>
          <p className="type-caption text-muted">
            <bdi dir="ltr">{phone}</bdi>
            {group && (
              <>
                {' · '}
                <bdi>{group.name}</bdi>
              </>
            )}
            {' · '}
            <CrmTime value={created_date} />
          </p>
        </div>
        {label && (
          <Button size="sm" variant="outline" busy={isBusy} onClick={() => void act()}>
            {label}
          </Button>
        )}
      </div>
      {state === 'UNKNOWN' && (
        <p className="text-muted">
          {t(
            'A missing provider item does not authorize another submission. Reconciliation checks only the original operation.',
          )}
        </p>
      )}
      {!!problem && <Notice tone="danger">{crmErrorMessage(problem)}</Notice>}
    </li>
  )
}
