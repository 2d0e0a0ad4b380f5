/*
 * Turns the shared declarations of the panel support functions into calls that the client's
 * components can import by name.
 */
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/messaging/panel-support/functions.ts'

/**
 * The names are picked out one by one, so a function added to the shared module needs a line here
 * too.
 */
export const {
  bindPanel,
  decidePanelSupport,
  listPortalPanelSupport,
  readApprovedPanel,
  requestPanelSupport,
  unbindPanel,
  withdrawPanelSupport,
} = callable(functions)
