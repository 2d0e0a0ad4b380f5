import { crmErrorMessage } from '#client/crm/foundation/shared/requests/crmErrorMessage.ts'
import type { useGovernanceWrite } from '#client/crm/foundation/shared/requests/useGovernanceWrite.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { UnconfirmedRequest } from '#client/ui/requests/UnconfirmedRequest.tsx'

/** Why something was not saved, or that nobody knows whether it was, with what people can do then. */
export function GovernanceStatus({
  write: { problem, request },
}: {
  write: Pick<ReturnType<typeof useGovernanceWrite>, 'problem' | 'request'>
}) {
  return (
    <>
      {!!problem && <Notice tone="danger">{crmErrorMessage(problem)}</Notice>}
      {request.open && <UnconfirmedRequest request={request.open} />}
    </>
  )
}
