import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import type { PlanningQuery } from '#common/planning/planningQuery.ts'
import { type ReportPlace, reportParameters } from '#common/planning/reportParameters.ts'

/** Leads to the planning report that asks this. Draw the link only where `hasPage('Reports')`. */
export const planningReportAddress = (place: ReportPlace, query: PlanningQuery) =>
  createPageUrl('Reports', reportParameters(place, query))
