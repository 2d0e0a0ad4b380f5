import { callable } from '#client/core/data/serverFunctions.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import * as functions from '#common/crm/messaging/telephony/functions.ts'

export const {
  associatePbxCall,
  callingChoices,
  cancelPlacedCall,
  configurePbx,
  listCallingConnections,
  noteCall,
  placeCall,
  reviewPbxCall,
  saveCallingPolicy,
} = callable(functions)

/** Gives up if nobody wants it any more. */
export async function readRecording(recording_id: string, signal: AbortSignal) {
  const path = `/crm/recordings/${encodeURIComponent(recording_id)}`
  return (await httpClient.get<Blob>(path, { responseType: 'blob', signal })).data
}
