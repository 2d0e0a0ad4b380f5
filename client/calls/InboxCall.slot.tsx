import '#client/calls/ringing/InboxCall.css'
import { useText } from '#client/calls/copy.ts'
import { getCall } from '#client/calls/data.ts'
import { useCurrentCall } from '#client/calls/shared/currentCall.ts'
import { joinCall, startCall } from '#client/calls/shared/startCall.ts'
import { useLeavingQuestion } from '#client/calls/shared/useLeavingQuestion.ts'
import { useConversations } from '#client/chat/shared/conversations.ts'
import { openDirect } from '#client/chat/shared/openDirect.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { isRefusedAccess } from '#client/core/http/requestErrors.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { formatPlayTime } from '#client/core/text/formatPlayTime.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import type { Slots } from '#client/ui/frame/Slot.tsx'
import { useOpenPlace } from '#client/ui/frame/useOpenPlace.ts'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { RiridaCamera } from '#client/ui/icons/RiridaCamera.ts'
import { RiridaPhone } from '#client/ui/icons/RiridaPhone.ts'
import { RiridaPhoneMissed } from '#client/ui/icons/RiridaPhoneMissed.ts'
import { RiridaPhoneOff } from '#client/ui/icons/RiridaPhoneOff.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { CallView } from '#common/calls/functions.ts'
import type { CallScope } from '#common/calls/records.ts'

/** What became of a call, for somebody who was called. */
function stateOf({ status, call_outcome }: CallView['call'], wasMissed: boolean) {
  if (status !== 'ENDED') return status === 'RINGING' ? 'ringing' : 'active'
  if (wasMissed) return 'missed' // as the row says, also where the caller has given up
  if (call_outcome === 'DECLINED') return 'declined'
  return call_outcome === 'CANCELLED' ? 'canceled' : 'ended'
}

const states = {
  ringing: 'Incoming call',
  active: 'Call in progress',
  missed: 'Missed call',
  declined: 'Call declined',
  canceled: 'Call canceled',
  ended: 'Call ended',
} as const

/** Of calls that did not come about. */
const signs: Partial<Record<keyof typeof states, RiridaIcon>> = {
  missed: RiridaPhoneMissed,
  declined: RiridaPhoneOff,
  canceled: RiridaPhoneOff,
}

const places = {
  MEETING: 'Open meeting',
  TASK: 'Open task',
  CHAT_CHANNEL: 'Open conversation',
} as const satisfies Record<CallScope, string>

/** A call that somebody was told of, with what became of it, and a way to call back. */
export default function InboxCall({ item, words, close }: Slots['InboxCall']) {
  const t = useText()
  const callId = String(item.metadata?.call_id)
  const { answer: view, error, reload } = useAnswer(() => getCall({ callId }))
  if (view) return <CallCard view={view} item={item} close={close} />
  return (
    <>
      {words}
      {!error ? (
        <output className="px-lg text-muted">{t('Checking call status…')}</output>
      ) : isRefusedAccess(error) ? (
        <p className="px-lg text-muted">{t('This is a previous call notification. Its outcome is unavailable.')}</p>
      ) : (
        <Notice tone="danger" className="mx-lg" onRetry={reload}>
          {t('Could not load the call or start a new one. Please try again.')}
        </Notice>
      )}
    </>
  )
}

function CallCard({ view, item, close }: Pick<Slots['InboxCall'], 'item' | 'close'> & { view: CallView }) {
  const t = useText()
  const openPlace = useOpenPlace()
  const { formatDate } = useDates()
  const { language } = useLanguage()
  const email = useAuth().user?.email
  const current = useCurrentCall()
  const workspace = item.source_workspace_id
  const { participants } = view
  // It may end while somebody looks at it.
  const call = useRecord('CallSession', view.call.id, { workspaceId: workspace ?? undefined }).record ?? view.call
  const { scope_type: scopeType, scope_id: scopeId, is_video: isVideo, answered_at, ended_at, created_date } = call
  const own = participants.find(({ user_email }) => user_email === email)
  const callerEmail = own?.called_by ?? call.host_email
  const caller = participants.find(({ user_email }) => user_email === callerEmail)
  const { conversations } = useConversations()
  /** Somebody can be called into a talk between two people, whose conversation stays theirs. */
  const isOfOthers = !!call.member_emails && !conversations.some(({ id }) => id === scopeId)
  const state = stateOf(call, own?.invite_status === 'MISSED')
  const isLive = state === 'ringing' || state === 'active'
  const Icon = signs[state] ?? (isVideo ? RiridaCamera : RiridaPhone)
  const moment = (time: string) => formatDate(time, { dateStyle: 'medium', timeStyle: 'short' })
  const seconds = answered_at && ended_at ? (Date.parse(ended_at) - Date.parse(answered_at)) / 1000 : 0
  const place = call.member_emails ? undefined : call.scope_label
  const rows = [
    [t('Called at'), moment(created_date)],
    [t('Ended at'), ended_at && moment(ended_at)],
    [t('Duration'), own?.joined_at && seconds >= 1 && formatPlayTime(seconds, language)],
    [t('Conversation'), place],
  ].filter(([, value]) => value)

  const label = place ?? caller?.user_name ?? ''
  const mayLeave = useLeavingQuestion()
  async function join() {
    if (!(await mayLeave(call.id))) return
    void joinCall(call.id, { label, camera: false })
    close()
  }
  async function callBack() {
    let place = scopeId
    const findPlace = async () => (place = (await openDirect(callerEmail)).id)
    if (isOfOthers && !(await attempt(findPlace, { failed: t('They could not be called') }))) return
    if (!(await mayLeave(place))) return
    void startCall({ scopeType, scopeId: place, label, isVideo, invitees: [callerEmail] })
    close()
  }
  return (
    <section className="inbox-call" aria-label={t('Call details')}>
      <header>
        <Icon size={24} />
        <h2 className="type-h3">
          <bdi>{caller?.user_name ?? callerEmail}</bdi>
        </h2>
        <p className="text-muted">
          {isVideo ? t('Video call') : t('Voice call')} · {t(states[state])}
        </p>
      </header>
      <dl>
        {rows.map(([label, value]) => (
          <div key={label as string}>
            <dt className="text-muted">{label}</dt>
            <dd>
              <bdi>{value}</bdi>
            </dd>
          </div>
        ))}
      </dl>
      <div className="flex flex-wrap gap-sm">
        {isLive ? (
          <Button disabled={!!current && current.view?.call.id !== call.id} onClick={() => void join()}>
            {t('Join call')}
          </Button>
        ) : (
          callerEmail !== email && (
            <Button disabled={!!current} onClick={() => void callBack()}>
              {t('Call back')}
            </Button>
          )
        )}
        {!isOfOthers && (
          <Button variant="secondary" onClick={() => void openPlace(item.url!, { workspace })}>
            {t(places[scopeType])}
          </Button>
        )}
      </div>
    </section>
  )
}
