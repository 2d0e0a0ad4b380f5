import type { OpenRequest } from '#client/core/requests/openRequests.ts'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'
import { UnconfirmedRequest } from '#client/ui/requests/UnconfirmedRequest.tsx'

export default function Requests() {
  const name = say('Harbour guide', 'راهنمای بندر', 'Liman rehberi')
  const request: OpenRequest = {
    key: 'request-sample',
    family: 'ROLE',
    subject: '',
    workspace: '',
    since: 0,
    isSending: false,
    name,
  }
  return <UnconfirmedRequest request={request} />
}
