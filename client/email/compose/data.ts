import { callable } from '#client/core/data/serverFunctions.ts'
import { request } from '#client/core/http/httpClient.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import * as functions from '#common/email/compose/functions.ts'
import type { DraftSave } from '#common/email/compose/functions.ts'

export const { discardEmailDraft, listBlindCopies, reviewEmailDraft, queueEmail } = callable(functions)

/** The same for a button that asks nothing more. */
export const dropEmailDraft = asRequest('DRAFT', discardEmailDraft, ({ draftId }) => ({ subject: draftId }))

/** In the workspace in which it was written, wherever the person is by now. */
export async function saveEmailDraft(draft: DraftSave, workspaceId: string) {
  const options = { requestWorkspaceId: workspaceId }
  const path = '/functions/saveEmailDraft' satisfies `/functions/${keyof typeof functions}`
  return (await request<{ data: { revision: string } }>('POST', path, draft, undefined, options)).data
}
