import { useEffect, useState } from 'react'
import { attendMeeting } from '#client/assistant/voice/attendMeeting.ts'
import { useText } from '#client/assistant/voice/copy.ts'
import { takeMeetingJob } from '#client/assistant/voice/data.ts'
import type { MeetingWorkerJob } from '#common/assistant/voice/functions.ts'

declare global {
  interface Window {
    /** Set by whoever has opened this page, before it starts. */
    __ORLEK_WORKER_JOB__?: MeetingWorkerJob
    /** Tells them that they can close it. */
    __ORLEK_WORKER_DONE__?: boolean
  }
}

/** The server hands its browsers a token that works once, where others see how they were started. */
async function findJob() {
  const token = window.location.hash.slice(1)
  window.history.replaceState(null, '', window.location.pathname)
  return window.__ORLEK_WORKER_JOB__ ?? (token ? takeMeetingJob({ token }) : undefined)
}

/** Goes to a meeting as the assistant, in a browser that nobody looks at. */
export default function OrlekMeetingWorker() {
  const t = useText()
  const [status, setStatus] = useState<string>()
  useEffect(() => {
    let attending: ReturnType<typeof attendMeeting> | undefined
    let isGone = false
    async function begin() {
      const job = await findJob()
      if (!job || isGone) return setStatus('missing')
      attending = attendMeeting({
        job,
        writesDown: true,
        greeting:
          'Briefly introduce yourself as the AI assistant attending for the represented user. Use the meeting language. Never impersonate the user.',
        onNews: () => setStatus(attending?.getStatus()),
        onDone() {
          window.__ORLEK_WORKER_DONE__ = true
          window.close()
        },
      })
    }
    begin().catch(() => setStatus('missing'))
    return () => {
      isGone = true
      attending?.close()
    }
  }, [])
  return (
    <main>
      {status === 'missing'
        ? t('Meeting worker credentials are required.')
        : status === 'closing'
          ? t('Finishing meeting capture')
          : t('Meeting assistant: {0}', status ?? '…')}
    </main>
  )
}
