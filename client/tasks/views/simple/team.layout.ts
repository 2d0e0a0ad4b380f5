/*
 * Describes the team layout of a list as data; its view is imported through `load`.
 */
import type { ListLayout } from '#client/tasks/ListLayout.ts'
import { RiridaTeams } from '#client/ui/icons/RiridaTeams.ts'

export default {
  key: 'team',
  title: ['Team', 'تیم', 'Ekip'],
  order: 170,
  icon: RiridaTeams,
  load: () => import('#client/tasks/views/simple/ListTeamView.tsx'),
  hasNoSubtasks: true,
} satisfies ListLayout
