import { readSupportCase } from '#client/support/data.ts'
import type { SupportTicket } from '#common/support/tickets.ts'

/** Reads a case again and again, and keeps the older messages to which somebody has scrolled. */
export function createTicket(case_id: string) {
  let known: SupportTicket | undefined
  return {
    async read() {
      const fresh = await readSupportCase({ case_id, __fresh: true })
      const first = fresh.messages[0]?.createdAt ?? ''
      const older = known?.messages.filter(({ createdAt }) => createdAt < first) ?? []
      const before = older.length ? known!.before : fresh.before
      return (known = { ...fresh, before, messages: [...older, ...fresh.messages] })
    },
    async readOlder() {
      const { messages, before } = await readSupportCase({ case_id, before: known!.before!, __fresh: true })
      return (known = { ...known!, before, messages: [...messages, ...known!.messages] })
    },
  }
}
