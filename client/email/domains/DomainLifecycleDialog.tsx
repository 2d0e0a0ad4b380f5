import { useAnswer } from '#client/core/data/useAnswer.ts'
import { refusalStatus } from '#client/core/http/requestErrors.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/email/domains/copy.ts'
import { operateDomain, reviewDomainLifecycle } from '#client/email/domains/data.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'
import type { HostedDomains } from '#common/email/domains/functions.ts'
import type { DomainOperation } from '#common/email/domains/records.ts'

export function useOperationLabel() {
  const t = useText()
  return (operation: DomainOperation) =>
    ({
      DOMAIN_ACTIVATE: t('Activate domain'),
      DOMAIN_SUSPEND: t('Suspend domain'),
      DOMAIN_RESUME: t('Resume domain'),
      DOMAIN_REVOKE: t('Give up domain'),
    })[operation]
}

interface DomainLifecycleDialogProps {
  domain: HostedDomains['items'][number]
  operation: DomainOperation
  onClose: () => void
}

/** Says what an operation on a domain means for its addresses, and does it. */
export function DomainLifecycleDialog({ domain, operation, onClose }: DomainLifecycleDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  const labelOf = useOperationLabel()
  const { id: domain_id, revision, name, displayName } = domain
  const request = useRequest('HOSTED_DOMAIN', domain_id)
  const { answer, error, reload } = useAnswer(() => reviewDomainLifecycle({ domain_id, revision, operation }))
  const meanings = {
    DOMAIN_ACTIVATE: t('From now on, mail for its addresses arrives here, and they send from here.'),
    DOMAIN_SUSPEND: t('Its addresses get and send no mail until you resume it. What they have stays here.'),
    DOMAIN_RESUME: t('Its addresses get and send mail again.'),
    DOMAIN_REVOKE: t(
      'Its addresses get and send no mail any more, and others can take the domain. What they have stays here.',
    ),
  }
  return (
    <FormDialog
      title={labelOf(operation)}
      description={<bdi>{displayName}</bdi>}
      saveLabel={labelOf(operation)}
      tone={operation === 'DOMAIN_REVOKE' ? 'danger' : undefined}
      canSave={!!answer}
      request={request}
      save={() => request.send(operateDomain, { domain_id, revision, operation, reviewHash: answer!.reviewHash }, name)}
      onClose={onClose}
    >
      <p>{meanings[operation]}</p>
      {answer ? (
        <p>{t('Addresses on this domain: {0}', formatNumber(answer.addresses, language))}</p>
      ) : error ? (
        <ErrorNotice error={error} onRetry={refusalStatus(error) === 409 ? onClose : reload} />
      ) : (
        <Skeleton className="h-row" />
      )}
    </FormDialog>
  )
}
