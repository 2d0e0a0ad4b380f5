import type { Day } from '#common/core/days.ts'

/** What belongs to a project: to a space, or to one of its lists. */
interface InProject {
  space_id: string
  list_id?: string | null
}

interface Item extends InProject {
  title: string
  status: 'open' | 'done'
}

export const RISK_SEVERITIES = ['low', 'medium', 'high', 'critical'] as const
export type RiskSeverity = (typeof RISK_SEVERITIES)[number]

/** Of a budget for which nobody has chosen one. */
export const USUAL_CURRENCY = 'IRR'

declare module '#common/core/records.ts' {
  interface Records {
    ProjectMilestone: Item & { due_date?: Day | null }
    ProjectGoal: Item & { due_date?: Day | null }
    ProjectRisk: Item & { severity: RiskSeverity }
    /** What the project needs from elsewhere, and by when. */
    ProjectDependency: Item & { due_date?: Day | null }
    /** A project has one. */
    ProjectBudget: InProject & {
      allocated: number
      spent: number
      /** As "EUR". */
      currency: string
      status: 'active'
    }
  }
}
