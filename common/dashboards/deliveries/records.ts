export const DELIVERY_FREQUENCIES = ['DAILY', 'WEEKLY', 'MONTHLY'] as const
export type DeliveryFrequency = (typeof DELIVERY_FREQUENCIES)[number]

export const FILTER_STATUSES = ['all', 'open', 'overdue', 'completed'] as const
export const FILTER_PRIORITIES = ['all', 'Urgent', 'High', 'Normal'] as const

/** The figures that whoever leads a team looks at first. */
export const EXECUTIVE_METRICS = ['open', 'overdue', 'dueToday', 'meetings', 'completed'] as const
export type ExecutiveFigures = Record<(typeof EXECUTIVE_METRICS)[number], number>

declare module '#common/core/records.ts' {
  interface Records {
    /** A service outside from which a workspace wants to report. It is only noted. */
    DashboardDataSource: {
      name: string
      source_type: 'EXTERNAL_API'
      endpoint: string
      status: 'configured'
    }
    /** Which of their tasks people look at again and again. */
    DashboardSavedFilter: {
      name: string
      filter_json: {
        status: (typeof FILTER_STATUSES)[number]
        priority: (typeof FILTER_PRIORITIES)[number]
      }
    }
    /** Figures that go out by email, as its maker sees them. */
    DashboardDeliverySchedule: {
      recipient_emails: string[]
      frequency: DeliveryFrequency
      /** A full hour where its maker is. */
      delivery_hour: number
      /** Missing once it has ended. */
      next_delivery_at?: string | null
      is_active: boolean
      last_delivery_status?: 'SENT' | 'FAILED' | null
    }
    /** Who wants no figures of this workspace any more. */
    DashboardDeliveryRefusal: { email: string }
    /** How things stood when somebody last kept it, to compare with. */
    DashboardExecutiveView: { snapshot_json: ExecutiveFigures }
  }
}
