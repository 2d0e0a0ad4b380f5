import { callable } from '#client/core/data/serverFunctions.ts'
import * as calls from '#common/calls/functions.ts'
import * as functions from '#common/remote/functions.ts'

export const {
  openRemoteSession,
  joinRemoteSession,
  getRemoteSession,
  requestRemoteSupport,
  offerRemoteSupport,
  respondToRemoteRequest,
  endRemoteSession,
} = callable(functions, {})
export const { getIceServers } = callable(calls, {})
