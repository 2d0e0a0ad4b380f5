import type { ComponentType, MouseEvent } from 'react'
import { CrmPrivate } from '#client/crm/foundation/shared/CrmPrivate.tsx'
import { createDialog } from '#client/ui/kit/createDialog.ts'

/** Whether the page changes by this click, under whatever is open over it. */
const leadsOn = ({ target, defaultPrevented }: MouseEvent) =>
  defaultPrevented && target instanceof Element && !!target.closest('a[href]')

/**
 * A dialog as `createDialog` makes it, for what shows customers or records: it is out of sight whenever those are. Whoever follows a link in
 * it leaves it.
 */
export const createCrmDialog = <Props extends object = object>(
  load: () => Promise<{ default: ComponentType<Props & { onClose: () => void }> }>,
) =>
  createDialog<Props>(async () => {
    const { default: Dialog } = await load()
    return {
      default: props => (
        <CrmPrivate>
          <div className="contents" role="presentation" onClick={event => leadsOn(event) && props.onClose()}>
            <Dialog {...props} />
          </div>
        </CrmPrivate>
      ),
    }
  })
