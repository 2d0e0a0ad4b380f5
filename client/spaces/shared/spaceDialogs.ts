import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { TemplateItem } from '#common/templates/catalogue.ts'

/** What can be asked about spaces and what lies in them, over any page. */
export type SpaceDialog =
  | { asks: 'new space'; workspaceId: string; template?: TemplateItem }
  | {
      asks: 'new list'
      kind?: 'list' | 'form'
      space: RecordOf<'Space'>
      folder?: RecordOf<'Folder'>
      spaces?: RecordOf<'Space'>[]
      template?: TemplateItem
      /** Where the person goes on with the list. Else it opens. */
      onCreated?: (id: string) => void
    }
  | { asks: 'edit a space'; place: RecordOf<'Space'> }
  | { asks: 'look of a space'; place: RecordOf<'Space'> }
  | { asks: 'look of a list'; place: RecordOf<'List'> }
  | { asks: 'color of a folder'; place: RecordOf<'Folder'> }
  | { asks: 'where a folder goes'; place: RecordOf<'Folder'> }
  | { asks: 'where a list goes'; place: RecordOf<'List'> }

/** Opens one of them. */
export const showSpaceDialog = createDialog<SpaceDialog>(() => import('#client/spaces/actions/SpaceDialogs.tsx'))
