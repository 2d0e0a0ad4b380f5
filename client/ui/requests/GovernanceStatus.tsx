import { Notice } from '#client/ui/kit/Notice.tsx'
import { BusyElsewhere } from '#client/ui/requests/BusyElsewhere.tsx'
import { crmErrorMessage } from '#client/ui/requests/crmErrorMessage.ts'
import { UnconfirmedRequest } from '#client/ui/requests/UnconfirmedRequest.tsx'
import type { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import { bringIntoSight } from '#client/ui/viewport/bringIntoSight.ts'

/** Why something was not saved, or that nobody knows whether it was, with what people can do then. */
export function GovernanceStatus({
  write: { problem, request },
}: {
  write: Pick<ReturnType<typeof useGovernanceWrite>, 'problem' | 'request'>
}) {
  return (
    <>
      {!!problem && (
        // The button may stand far below.
        <div ref={bringIntoSight}>
          <Notice tone="danger">{crmErrorMessage(problem)}</Notice>
        </div>
      )}
      {request.isElsewhere && <BusyElsewhere />}
      {request.open && <UnconfirmedRequest request={request.open} />}
    </>
  )
}
