import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { TemplateItem } from '#common/templates/catalogue.ts'

interface NewWorkspace {
  /** What fills it. Without one, the person is asked what it begins with. */
  template?: TemplateItem
}

/** Asks about a new workspace, makes it, and goes there. */
export const openNewWorkspace = createDialog<NewWorkspace>(() => import('#client/shell/sidebar/NewWorkspaceDialog.tsx'))
