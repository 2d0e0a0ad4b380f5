export type ActivityKind = 'status' | 'people' | 'dates' | 'attachments' | 'updates'

const kinds: [ActivityKind, RegExp][] = [
  ['status', /status/],
  ['people', /assign|follower|watcher|owner|member|allowed_user/],
  ['dates', /due|start_date|end_date|calendar|estimate|tracked_time/],
  ['attachments', /attach|file|upload|document|clip/],
]

/** What a change of a field is about. */
export const activityFilterKind = (field = ''): ActivityKind =>
  kinds.find(([, names]) => names.test(field.toLowerCase()))?.[0] ?? 'updates'
