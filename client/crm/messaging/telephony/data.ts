import { callable } from '#client/core/data/serverFunctions.ts'
import { downloadBlob } from '#client/core/files/downloads.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import * as functions from '#common/crm/messaging/telephony/functions.ts'

export const {
  associatePbxCall,
  callingChoices,
  cancelPlacedCall,
  configurePbx,
  noteCall,
  placeCall,
  reviewPbxCall,
  saveCallingPolicy,
} = callable(functions)

/** Gives up if nobody wants it any more. */
export async function downloadRecording(recording_id: string, signal: AbortSignal) {
  const { data } = await httpClient.get<Blob>(`/crm/recordings/${encodeURIComponent(recording_id)}`, {
    responseType: 'blob',
    signal,
  })
  if (!signal.aborted) await downloadBlob(data, 'recording.wav')
}
