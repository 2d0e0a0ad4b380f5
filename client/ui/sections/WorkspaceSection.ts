import type { ComponentType } from 'react'
import type { PageIcon } from '#client/ui/kit/AppPageHeader.tsx'

/**
 * A section of the workspace's settings. Each is the default export of a file `Something.workspace.ts`, wherever that lies:
 *
 *     export default {
 *       key: 'taskTypes',
 *       title: ['Task Types', 'انواع تسک', 'Görev türleri'],
 *       group: 'workspace',
 *       order: 70,
 *       icon: RiridaTag,
 *       load: () => import('#client/tasks/types/TaskTypes.tsx'),
 *     } satisfies WorkspaceSection
 */
export interface WorkspaceSection {
  /** What the address calls it: `/WorkspaceSettings?section=taskTypes`. */
  key: string
  /** In English, Persian and Turkish. */
  title: [english: string, persian: string, turkish: string]
  group: 'general' | 'workspace' | 'connections'
  /** Where it stands in its group: small numbers first. */
  order: number
  icon: PageIcon
  /** Its panels, which are loaded when somebody opens it. They stay as they are while other sections are open. */
  load: () => Promise<{ default: ComponentType }>
}
