import type { RecordOf } from '#common/core/records.ts'
import { executiveFigures } from '#common/dashboards/deliveries/executiveFigures.ts'
import { nextDeliveryAt } from '#common/dashboards/deliveries/nextDeliveryAt.ts'
import { readAccount, timeZoneOf } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { job, type Working } from '#server/core/jobs/jobs.ts'
import { inNameOf } from '#server/core/reach/inNameOf.ts'
import { ended } from '#server/dashboards/deliveries/endDeliveries.ts'
import { mailFigures } from '#server/dashboards/deliveries/mailFigures.ts'
import { readMeetingFigures } from '#server/meetings/shared/countMeetings.ts'
import { readWorkFigures } from '#server/planning/shared/readWorkFigures.ts'
import { isShared } from '#server/planning/shared/taskConditions.ts'

interface Planned {
  workspace: string
  /** Who has asked for it. */
  account: string
  delivery: string
  /** An instant, as text. */
  at: string
}
export const deliverFigures = job<Planned>('deliverFigures', { mostAtOnce: 3, isOfPeople: true })

type Delivery = Pick<RecordOf<'DashboardDeliverySchedule'>, 'frequency' | 'delivery_hour'>

export const findNextDelivery = async (c: Changing, account: string, delivery: Delivery, after: Date) =>
  nextDeliveryAt(delivery, timeZoneOf(await readAccount(c.queries, account)) || 'UTC', after)

export const planDelivery = (c: Changing, planned: Planned) =>
  c.start(deliverFigures, planned, { after: new Date(planned.at) })

/** Counts the work as its maker sees it by now, mails that to everybody, and plans the next time. */
export const serveDelivery = ({ workspace, account, delivery: id, at }: Planned, { change }: Working) =>
  change(async c => {
    const inside = c.systemIn(workspace)
    const [delivery] = await inside.list('DashboardDeliverySchedule', { query: { id }, limit: 1 })
    if (delivery?.next_delivery_at !== at) return // it has ended
    const { email, ...maker } = await readAccount(c.queries, account)
    const query = { user_email: email, status: 'deactivated' } as const
    if ((await inside.list('WorkspaceMembership', { query, limit: 1 })).length) {
      await inside.update('DashboardDeliverySchedule', id, ended)
      return
    }

    const theirs = await inNameOf(c, account, workspace)
    // Guests have no such deliveries, and whoever the platform has shut out has none for now.
    if (theirs?.caller.standing) {
      const timeZone = timeZoneOf(maker) || 'UTC'
      const work = await readWorkFigures({ timeZone }, theirs, [isShared])
      const figures = executiveFigures(work, await readMeetingFigures({ timeZone }, theirs))
      const { today, workspace_wide } = work
      for (const to of delivery.recipient_emails)
        await c.start(mailFigures, { workspace, delivery: id, account, to, figures, today, isWide: workspace_wide })
    }
    // The clock of the database may be a little ahead of this one.
    const next = await findNextDelivery(c, account, delivery, new Date(Math.max(Date.now(), Date.parse(at))))
    await inside.update('DashboardDeliverySchedule', id, { next_delivery_at: next, last_delivery_status: null })
    await planDelivery(c, { workspace, account, delivery: id, at: next })
  })
