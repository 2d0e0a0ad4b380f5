import type { ComponentType } from 'react'
import { CrmPrivate } from '#client/crm/foundation/shared/CrmPrivate.tsx'
import { createDialog } from '#client/ui/kit/createDialog.ts'

/** A dialog as `createDialog` makes it, for what shows customers or records: it is out of sight whenever those are. */
export const createCrmDialog = <Props extends object = object>(
  load: () => Promise<{ default: ComponentType<Props & { onClose: () => void }> }>,
) =>
  createDialog<Props>(async () => {
    const { default: Dialog } = await load()
    return {
      default: props => (
        <CrmPrivate>
          <Dialog {...props} />
        </CrmPrivate>
      ),
    }
  })
