/*
 * Has somebody review a customer's permanent erasure and then sends it. `reviewErasure` answers
 * with counts, conditions and a `reviewHash`; `useReview` gets that hash for the checkbox, and the
 * same hash goes out with `eraseCustomer`. The request thus names the very state that was on
 * screen when it was confirmed.
 */
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/lifecycle/copy.ts'
import { eraseCustomer, reviewErasure } from '#client/crm/lifecycle/data.ts'
import { ErasureBoundaries } from '#client/crm/lifecycle/ErasureBoundaries.tsx'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { ErasureReview } from '#common/crm/lifecycle/functions.ts'

interface ErasureReviewDialogProps {
  customer: Pick<RecordOf<'CrmCustomer'>, 'id' | 'name'>
  /** That of the policy under which they are erased. */
  policyRevision: number
  onClose: () => void
}

/**
 * Changes to these entities concern the review on screen. An entity that comes to matter for an
 * erasure has to be added here, or its changes would pass unnoticed. The set is typed by `string`
 * so that `has` accepts any entity name.
 */
const follows = new Set<string>(['CrmCustomer', 'CrmLegalHold', 'CrmRetentionPolicy', 'CrmIdentityOperation'])

/** Shows what an erasure comes to as things are now. Whatever changes meanwhile is to be looked at again. */
export function ErasureReviewDialog({ customer, policyRevision, onClose }: ErasureReviewDialogProps) {
  const t = useText()
  const { id: customer_id, name } = customer
  const request = useRequest('LIFECYCLE_ERASE', customer_id)
  // The last argument joins customer and policy revision, so a change of either gives a different
  // key.
  const { answer, error, reload } = useAnswer(
    () => reviewErasure({ customer_id, policyRevision }),
    ({ entity }) => follows.has(entity),
    `${customer_id} ${policyRevision}`,
  )
  const [isReviewed, setIsReviewed] = useReview(answer?.reviewHash)
  // Saving needs the tick as well as `ready`. `save` may take `answer` for granted because
  // `canSave` is false without one.
  return (
    <FormDialog
      title={t('Review identity erasure')}
      description={t(
        'This permanent operation erases the reviewed whole identity group and keeps declared protected evidence.',
      )}
      saveLabel={t('Erase reviewed identity')}
      tone="danger"
      canSave={isReviewed && !!answer?.ready}
      request={request}
      save={() =>
        request.send(eraseCustomer, { customer_id, policyRevision, reviewHash: answer!.reviewHash }, t('Customer'))
      }
      onClose={onClose}
    >
      {answer ? (
        <>
          <div>
            <bdi className="type-h3">{name}</bdi>
            <p className="text-muted">
              {t('Original profiles: {0}', answer.profileCount)} · {t('Contact methods: {0}', answer.pointCount)}
            </p>
          </div>
          <ErasureState review={answer} />
          <ErasureBoundaries />
          <Checkbox checked={isReviewed} disabled={!answer.ready} onCheckedChange={setIsReviewed}>
            {t('I reviewed this permanent erasure and retained evidence')}
          </Checkbox>
        </>
      ) : (
        <UnreadRecords error={(error as Error | undefined) ?? null} reload={reload} />
      )}
    </FormDialog>
  )
}

/**
 * The order decides which reason is named. A group that is both held and unarchived shows the
 * hold, and the call to archive comes once that is gone. With `held` false and `archived` true,
 * `ready` chooses between the eligible notice and the general refusal, which covers what the first
 * two checks do not explain.
 */
function ErasureState({ review: { held, archived, ready } }: { review: ErasureReview }) {
  const t = useText()
  if (held) return <Notice icon={RiridaLock}>{t('A current legal hold prevents erasure.')}</Notice>
  if (!archived) return <Notice>{t('Archive every original profile before review.')}</Notice>
  if (ready) return <Notice tone="success">{t('This exact policy and source are eligible for erasure.')}</Notice>
  return <Notice>{t('Current retention or configuration does not permit erasure.')}</Notice>
}
