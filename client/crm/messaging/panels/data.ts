import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/messaging/panels/functions.ts'

export const {
  assignInbound,
  connectPanel,
  fetchInbox,
  readPanelHelp,
  readReceiving,
  savePanel,
  saveReceiving,
  verifyPanel,
} = callable(functions)
