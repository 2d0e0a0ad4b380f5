import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { DeliveryFrequency } from '#common/dashboards/deliveries/records.ts'

export interface NewDelivery {
  recipient_emails: string[]
  frequency: DeliveryFrequency
  delivery_hour: number
}

/** Mails the caller's figures to people, again and again. */
export const scheduleDelivery = change<(input: NewDelivery) => { delivery: RecordOf<'DashboardDeliverySchedule'> }>()

/** Ends a delivery for all. */
export const endDelivery = change<(input: { delivery_id: string }) => object>()

/** Ends all such mails of a workspace for the reader of one, by the link in it. */
export const refuseDeliveries = change<(input: { token: string }) => { email: string }>()
