/** Something that deserves attention today. It leads to its task, its meeting or its conversation, if it has one. */
export interface BriefingItem {
  id: string
  title: string
  detail?: string
  type?: 'Task' | 'Meeting'
  taskId?: string
  channelId?: string
}

/** What somebody finds before them at the start of a day, in their language. */
export interface DailyBriefing {
  title: string
  /** What it covers. */
  coverage: string
  /** What comes first and why, where a model can say it. */
  summary?: string
  /** The last item may only say how many more there are; `count` counts them all. */
  sections: { key: string; title: string; count: number; items: BriefingItem[] }[]
}
