import { useRef } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { listRecipientsOfRun } from '#client/crm/messaging/campaigns/data.ts'
import type { CampaignRecipient, RecipientGroup } from '#common/crm/messaging/campaigns/recipients.ts'
import type { QualificationReason } from '#common/crm/messaging/campaigns/records.ts'
import type { MessageState } from '#common/crm/messaging/conversations/records.ts'

export interface Asked {
  group?: RecipientGroup
  state?: MessageState | QualificationReason
  text?: string
}

/** So many are read again with each change. Whoever looks at more sees how those were. */
const FOLLOWED = 200

/** Some of those in a run, as they are now. */
export function useRecipients(run_id: string, asked: Asked) {
  /** So many the person has asked for. */
  const wanted = useRef(1)
  async function readSome() {
    const rows: CampaignRecipient[] = []
    let after: number | null = null
    do {
      const page = await listRecipientsOfRun({ run_id, ...asked, after, __fresh: true })
      rows.push(...page.rows)
      after = page.next
    } while (after !== null && rows.length < wanted.current)
    return { rows, hasMore: after !== null }
  }
  const { answer, error, isLoading, reload, refresh } = useAnswer(
    readSome,
    ({ entity, id }) => entity === 'CrmCampaignRun' && id === run_id && wanted.current <= FOLLOWED,
    JSON.stringify([run_id, asked]),
  )
  return {
    rows: answer?.rows ?? [],
    isRead: !!answer,
    hasMore: !!answer?.hasMore,
    error,
    isLoading,
    reload,
    loadMore: () => {
      wanted.current = (answer?.rows.length ?? 0) + 1
      refresh()
    },
  }
}
