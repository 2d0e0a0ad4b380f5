import { useMemo, useSyncExternalStore } from 'react'
import { createLivePages } from '#client/core/data/createLivePages.ts'
import { listRecipientsOfRun } from '#client/crm/messaging/campaigns/data.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { listRecipientsOfRun as listing } from '#common/crm/messaging/campaigns/functions.ts'
import type { CampaignRecipient } from '#common/crm/messaging/campaigns/recipients.ts'

export type RecipientRow = Omit<CampaignRecipient, 'id'> & { id: string }

/** Those in a run, page by page, as they are now. */
export function useRunRecipients(run_id: string, { group, state, text }: Omit<InputOf<typeof listing>, 'run_id'>) {
  const pages = useMemo(
    () =>
      createLivePages<RecipientRow>(
        async after => {
          const asked = { run_id, group, state, text, after: after === null ? null : Number(after) }
          const { rows, next } = await listRecipientsOfRun({ ...asked, __fresh: true })
          return {
            rows: rows.map(row => ({ ...row, id: String(row.id) })),
            hasMore: next !== null,
            next: next === null ? null : String(next),
          }
        },
        ({ entity, id }) => entity === 'CrmCampaignRun' && id === run_id,
      ),
    [run_id, group, state, text],
  )
  const found = useSyncExternalStore(pages.subscribe, pages.getState)
  return { ...found, loadMore: pages.loadMore, reload: pages.reload }
}
