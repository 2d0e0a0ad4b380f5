import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/calls/functions.ts'

export const { startCall, callAccept, callDecline, callEnd, callInvite, getCall, getIceServers } = callable(
  functions,
  {},
)
