import type { ComponentType } from 'react'
import type { Interaction, InteractionProposal } from '#common/interactions/functions.ts'

export interface InteractionTabProps {
  interaction: Interaction & { proposals: InteractionProposal[] }
  /** The open workspace: one of the two sides. */
  workspaceId: string
  /** Reads the interaction again, where the server does not tell of a change. */
  reload: () => void
}

/**
 * A tab of an open interaction. Each is the default export of a file `Something.tab.ts` in this feature:
 *
 *     export default {
 *       key: 'people',
 *       title: ['People', 'افراد', 'Kişiler'],
 *       order: 20,
 *       load: () => import('#client/interactions/people/PeopleTab.tsx'),
 *     } satisfies InteractionTab
 */
export interface InteractionTab {
  /** What the address calls it: `interaction_tab=people`. */
  key: string
  /** In English, Persian and Turkish. */
  title: [english: string, persian: string, turkish: string]
  /** Small numbers first. */
  order: number
  /** Without this it is always there. */
  isShown?: (interaction: Interaction) => boolean
  load: () => Promise<{ default: ComponentType<InteractionTabProps> }>
}
