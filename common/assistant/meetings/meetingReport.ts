/** A finding of a report, with what it rests on. One of the first four says it. */
export interface ReportItem {
  summary?: string
  title?: string
  question?: string
  risk?: string
  evidenceSegmentIds?: string[]
}
export interface ReportActionItem extends ReportItem {
  title: string
  ownerEmail?: string | null
  dueDate?: string | null
  priority?: string | null
  /** The task that was made of it. */
  taskId?: string | null
}

/** What a meeting has left behind, as the assistant has written it. */
export interface MeetingReport {
  executiveSummary?: string
  personalHighlights?: ReportItem[]
  discussionNotes?: ReportItem[]
  decisions?: ReportItem[]
  suggestions?: ReportItem[]
  commitments?: ReportItem[]
  actionItems?: ReportActionItem[]
  openQuestions?: ReportItem[]
  risks?: ReportItem[]
}
