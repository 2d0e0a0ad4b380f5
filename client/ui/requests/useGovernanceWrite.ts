import type { RequestName } from '#client/core/requests/openRequests.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useProblem } from '#client/ui/kit/useProblem.ts'
import type { RequestFamily } from '#common/core/requests.ts'

/**
 * For a button that saves something without a form of its own:
 *
 *     const sharing = useGovernanceWrite('CRM_SHARING', record.id)
 *     <Button disabled={sharing.isLocked} onClick={() => void sharing.run(shareRecord, { record_id, people })}>…
 *     <GovernanceStatus write={sharing} />
 */
export function useGovernanceWrite(family: RequestFamily, subject = '', onDone?: () => void) {
  const request = useRequest(family, subject, onDone)
  const [problem, setProblem] = useProblem()

  /** What the server answers, or nothing if that fails: `GovernanceStatus` then says why. `name` is what people call it. */
  async function run<Input extends object, Answer>(
    call: (input: Input & { __request: RequestName }) => Promise<Answer>,
    input: Input,
    name?: string,
  ) {
    setProblem(undefined)
    try {
      return await request.send(call, input, name)
    } catch (error) {
      setProblem(error)
    }
  }
  return {
    run,
    /** For a `FormDialog`, which says itself what has failed: `save={() => write.request.send(…)}`. */
    request,
    problem,
    /** It is on its way, or nobody knows whether it has been done: nothing may be changed now. */
    isLocked: request.isSending || !!request.open,
  }
}
