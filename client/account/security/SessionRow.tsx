import { useText } from '#client/account/security/copy.ts'
import { describeUserAgent } from '#client/account/security/describeUserAgent.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { RiridaMonitor } from '#client/ui/icons/RiridaMonitor.ts'
import { RiridaSmartphone } from '#client/ui/icons/RiridaSmartphone.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { CheckGlyph, ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { SettingsRow } from '#client/ui/settings/SettingsRow.tsx'
import type { ListedSession } from '#common/account/session.ts'

interface SessionRowProps {
  session: ListedSession
  isBusy: boolean
  onSignOut: () => void
}

/** A place where the person is signed in. */
export function SessionRow({ session, isBusy, onSignOut }: SessionRowProps) {
  const t = useText()
  const { formatDate } = useDates()
  const { userAgent, ip, lastSeenAt, current } = session
  const { name, isMobile } = describeUserAgent(userAgent)
  return (
    <SettingsRow
      icon={isMobile ? RiridaSmartphone : RiridaMonitor}
      title={
        <>
          <bdi>{name || t('Unknown device')}</bdi>
          {current && (
            <Badge variant="outline">
              <CheckGlyph />
              {t('This session')}
            </Badge>
          )}
        </>
      }
      actions={
        <Button variant="outline" size="sm" disabled={isBusy} onClick={onSignOut}>
          {t('Sign out')}
        </Button>
      }
    >
      <div>
        {t('IP address')} <bdi dir="ltr">{ip || '—'}</bdi>
        {' · '}
        {t('Last active')} {formatDate(lastSeenAt, { dateStyle: 'medium', timeStyle: 'short' }) || '—'}
      </div>
      {userAgent && (
        <details className="session-details">
          <summary>
            {t('Browser details')}
            <ChevronDownGlyph />
          </summary>
          <bdi dir="ltr">{userAgent}</bdi>
        </details>
      )}
    </SettingsRow>
  )
}
