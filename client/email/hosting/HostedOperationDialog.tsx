import { useAnswer } from '#client/core/data/useAnswer.ts'
import { refusalStatus } from '#client/core/http/requestErrors.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/email/hosting/copy.ts'
import { operateHostedResource, reviewHostedOperation, useHostedMail } from '#client/email/hosting/data.ts'
import { useResourceLabels } from '#client/email/hosting/useResourceLabels.ts'
import { PolicyReview } from '#client/email/policies/PolicyReview.tsx'
import { AccessCheckStatus } from '#client/email/shared/AccessCheckStatus.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import type { AskedOperation } from '#common/email/hosting/functions.ts'
import { HOSTED_OPERATIONS, type HostedOperationKind } from '#common/email/hosting/operations.ts'
import type { PolicyOperation } from '#common/email/policies/records.ts'

const isHosted = (kind: AskedOperation['kind']): kind is HostedOperationKind =>
  (HOSTED_OPERATIONS as readonly string[]).includes(kind)

/** Says what an operation will do, and does it once the person has confirmed that. */
export function HostedOperationDialog({ asked, onClose }: { asked: AskedOperation; onClose: () => void }) {
  const t = useText()
  const { labelOf, meaningOf } = useResourceLabels()
  const { reload: readResources } = useHostedMail()
  // Not everybody who may do something here hears of what changes.
  const request = useRequest('HOSTING_OPERATION', asked.resource_id, readResources)
  const { answer, error, reload } = useAnswer(() => reviewHostedOperation(asked))
  function lookAgain() {
    if (refusalStatus(error) !== 409) return reload()
    readResources() // what was asked for is out of date
    onClose()
  }
  const { kind } = asked
  const label = isHosted(kind) ? labelOf(kind) : t('Confirm')
  return (
    <FormDialog
      title={isHosted(kind) ? label : t('Review the change')}
      description={<bdi>{answer?.address}</bdi>}
      saveLabel={label}
      tone={kind.endsWith('REVOKE') || kind.endsWith('DISCARD') ? 'danger' : undefined}
      canSave={!!answer}
      request={request}
      save={() => request.send(operateHostedResource, { ...asked, reviewHash: answer!.reviewHash }, answer!.address)}
      onClose={onClose}
    >
      {isHosted(kind) && <p>{meaningOf(kind)}</p>}
      {answer?.target && (
        <p>
          {t('Deliver to')}: <bdi>{answer.target}</bdi>
        </p>
      )}
      {!answer ? (
        <AccessCheckStatus error={error} reload={lookAgain} />
      ) : (
        !isHosted(kind) && <PolicyReview operation={kind as PolicyOperation} intent={answer} />
      )}
    </FormDialog>
  )
}
