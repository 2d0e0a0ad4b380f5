import { useEffect, useEffectEvent, useState } from 'react'
import { useLocation } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { request } from '#client/core/http/httpClient.ts'
import { changeInboxItemStatus } from '#client/inbox/data.ts'
import { useText } from '#client/inbox/shared/copy.ts'
import { useOpenPlace } from '#client/ui/frame/useOpenPlace.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { FailedDrawing } from '#client/ui/kit/troubleDrawings.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'
import type { ResolvedLink } from '#common/inbox/links.ts'

/** Follows a short link, such as `/n/x7…` in a mail, to what it names. */
export default function NotificationLink({ token }: { token: string }) {
  const t = useText()
  const openPlace = useOpenPlace()
  const kind = useLocation().pathname.split('/')[1]!.toLowerCase()
  const { answer, error, reload } = useAnswer(() =>
    request<ResolvedLink>('GET', `/notifications/links/${token}?kind=${kind}`),
  )
  const [isShut, setIsShut] = useState(false)

  const follow = useEffectEvent(({ url, workspace, item }: ResolvedLink) => {
    if (item) changeInboxItemStatus([item], 'mark_read').catch(() => {}) // then it stays unread, and leads there again
    return openPlace(url, { workspace, replace: true })
  })
  useEffect(() => {
    if (answer) void follow(answer).then(hasArrived => setIsShut(!hasArrived))
  }, [answer])

  if (!error && !isShut) return <PageLoader label={t('Opening link')} />
  return (
    <AppEmptyState
      illustration={<FailedDrawing />}
      title={t('Could not open link')}
      description={t('Sign in with the account that received this link, or try again.')}
      action={<Button onClick={reload}>{t('Try again')}</Button>}
    />
  )
}
