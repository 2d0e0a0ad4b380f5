import { keepReadState } from '#server/chat/shared/keepReadState.ts'
import { readThrough } from '#server/chat/shared/listConversations.ts'
import type { Registry } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { readMovedMembers } from '#server/core/reach/followClosed.ts'

const beginAsMember = job<{ workspace: string; account: string }>('beginToReadAsMember')

/** Whoever was a guest, or there for email only, need not read what was written in open channels before these were open to them. */
export function serveNewMembers(f: Pick<Registry<Record<never, never>>, 'job' | 'follow'>) {
  f.follow('WorkspaceMembership', async (changes, c) => {
    const { regraded } = await readMovedMembers(changes, c)
    for (const { member, before, now } of regraded)
      if (before && !before.standing && now?.standing)
        await c.start(beginAsMember, { workspace: c.caller.workspace, account: member.user_id })
  })
  f.job(beginAsMember, ({ workspace, account }, { change }) =>
    change(async system => {
      const c = system.as(systemOf(workspace))
      const own = c.systemIn(workspace, account)
      const channels = await c.asSystem.list('ChatChannel', { limit: 10_000 })
      const open = channels.filter(({ is_private, last_message_number }) => !is_private && last_message_number)
      // Whoever has read there before was a colleague already, perhaps a moment ago: what is new to them stays so.
      const query = { channel_id: open.map(({ id }) => id) }
      if ((await own.list('ChatReadState', { query, limit: 10_000 })).some(({ seen }) => seen)) return
      for (const channel of open)
        await keepReadState(c, 'ChatReadState', { channel_id: channel.id }, readThrough(channel), { own, account })
    }),
  )
}
