import { useText } from '#client/remote/copy.ts'
import type { RecordOf } from '#common/core/records.ts'

/** What has become of a session that is over. */
export function useOutcome(session?: RecordOf<'RemoteSession'>) {
  const t = useText()
  switch (session?.status) {
    case 'DECLINED':
      return t('Request declined')
    case 'CANCELLED':
      return session.is_request ? t('Request cancelled') : t('Session ended')
    case 'EXPIRED':
      return session.is_request ? t('Request expired') : t('The code has expired')
    case 'ENDED':
      return t('Session ended')
  }
}
