import { useEffect, useEffectEvent } from 'react'
import { attendMeeting } from '#client/assistant/voice/attendMeeting.ts'
import { textIn } from '#client/assistant/voice/copy.ts'
import { prepareMeetingRepresentative } from '#client/assistant/voice/data.ts'
import { isUnclear } from '#client/core/http/requestErrors.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { toast } from '#client/ui/feedback/toast.ts'

/** So often a browser offers to speak for the assistant while nothing is heard of it. */
const LOOK_MS = 5_000

const greetings = {
  fa: 'جلسه شروع شده است. حالا یک‌بار خودت را کوتاه و شفاف به‌عنوان دستیار هوش مصنوعیِ نماینده معرفی کن.',
  en: 'The meeting has started. Introduce yourself once, briefly and transparently, as the AI assistant attending as a representative.',
}

interface Representing {
  /** The assistant is to be in the call, and this person's browser may speak for it. */
  isWanted: boolean
  callId: string
  /** It is there, by whichever browser. */
  isHeard: boolean
}

/** Lends the assistant this browser, if the server chooses it among all in the meeting. */
export function useMeetingRepresentative({ isWanted, callId, isHeard }: Representing) {
  const { language } = useLanguage()
  const isNeeded = useEffectEvent(() => !isHeard)
  const greeting = useEffectEvent(() => (language === 'fa' ? greetings.fa : greetings.en))
  useEffect(() => {
    if (!isWanted) return
    const t = textIn()
    let attending: ReturnType<typeof attendMeeting> | undefined
    let looking: ReturnType<typeof setTimeout> | undefined
    let isOver = false

    async function look() {
      try {
        const { job } = !attending && isNeeded() ? await prepareMeetingRepresentative({ call_id: callId }) : {}
        if (job) attending = attendMeeting({ job, greeting: greeting(), onDone })
        if (isOver) return attending?.close()
      } catch (error) {
        if (isOver) return
        if (!isUnclear(error)) {
          console.warn('Orlek meeting representative could not be prepared', error)
          return void toast({
            variant: 'destructive',
            title: t('Orlek could not join this meeting'),
            description: t('The assistant could not be prepared. Rejoin the meeting to retry.'),
          })
        }
      }
      looking = setTimeout(() => void look(), LOOK_MS)
    }
    function onDone(error: string) {
      attending = undefined
      if (!error || isOver) return
      // Another browser may do better.
      clearTimeout(looking)
      const title = t('Orlek meeting assistant needs attention')
      toast({ variant: 'destructive', title, description: localizeUiError(error) })
    }

    function end() {
      isOver = true
      clearTimeout(looking)
      attending?.close()
    }

    void look()
    window.addEventListener('pagehide', end)
    return () => {
      window.removeEventListener('pagehide', end)
      end()
    }
  }, [isWanted, callId])
}
