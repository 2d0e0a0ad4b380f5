import { read } from '#common/core/functions.ts'
import type { TaskChartGroup, TaskChartRequest } from '#common/dashboards/figures/dashboardTaskChart.ts'
import type { WorkFigures, WorkFiguresRequest } from '#common/dashboards/figures/workFigures.ts'
import type { PlanningReport, PlanningReportRequest } from '#common/planning/planningReport.ts'
import type { WorkReport, WorkReportRequest, WorkReportScopes } from '#common/planning/workReport.ts'

// The server counts: a browser gets figures, and of the tasks behind them a page at a time.

/** On whose work the caller may report. */
export const getWorkReportScopes = read<(input: object) => WorkReportScopes>({ staleIfError: false })

/** Who has which work, and how it stands. */
export const getWorkReport = read<(input: WorkReportRequest) => WorkReport>({ isDirect: true })

/** Whether the work will hold what was planned. */
export const getPlanningReport = read<(input: PlanningReportRequest) => PlanningReport>({ isDirect: true })

/** How the work stands, in the numbers that dashboards show. */
export const getWorkFigures = read<(input: WorkFiguresRequest) => WorkFigures>({ persistMs: 7 * 86_400_000 })

/** The tasks of a chart that somebody has built, in groups: those with the most first. */
export const getTaskChart = read<(input: TaskChartRequest) => TaskChartGroup[]>({ persistMs: 7 * 86_400_000 })

/** Which tasks had the most changes and comments in the last seven days. */
export const getBusiestTasks = read<(input: { project?: string }) => { task_id: string; count: number }[]>()
