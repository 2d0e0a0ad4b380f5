import { useEffect } from 'react'
import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { beginWorkspaceSwitch } from '#client/core/session/workspaceSwitch.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { followEdgeSwipe } from '#client/shell/frame/followEdgeSwipe.ts'
import { followPhoneKeyboard } from '#client/shell/frame/followPhoneKeyboard.ts'
import { PullToRefresh } from '#client/shell/frame/PullToRefresh.tsx'

/** Reads anew whatever is shown, as after a lost connection, until no request runs any more. */
function readAnew() {
  dispatchAppEvent('ririda:realtime-connected', { isComplete: false })
  return beginWorkspaceSwitch(getActiveWorkspaceId(), { minimumDurationMs: 300, idleDurationMs: 150, timeoutMs: 8000 })
}

/** Lets the page behave as an application of the phone does. Held sideways, a phone has the frame of a wide window. */
export default function PhoneMechanics({ isWide }: { isWide: boolean }) {
  const isRtl = useLanguage().language === 'fa'
  useEffect(() => {
    const page = document.querySelector<HTMLElement>('.rd-os-page')!
    const stops = [followPhoneKeyboard(page.parentElement!)]
    if (!isWide) stops.push(followEdgeSwipe(page, isRtl))
    return () => stops.forEach(stop => stop())
  }, [isRtl, isWide])
  return isWide ? null : <PullToRefresh onRefresh={readAnew} />
}
