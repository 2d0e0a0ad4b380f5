import { useText } from '#client/account/shared/copy.ts'
import { sendUnsent, type Unsent } from '#client/account/shared/unsentWork.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'

const MOST_SHOWN = 5

/** Signs out, but for whoever would lose what has not reached the server: they are asked first. */
export function useSignOut() {
  const t = useText()
  const { logout } = useAuth()
  const { confirm } = useAppDialogs()
  const names: Record<Unsent['sort'], string> = {
    message: t('Message'),
    comment: t('Comment'),
    document: t('Document'),
    board: t('Board'),
    email: t('Email'),
    file: t('File'),
  }
  return async () => {
    const unsent = await sendUnsent()
    const isSure =
      !unsent.length ||
      (await confirm({
        title: t('Not everything has been sent'),
        description: (
          <>
            <p>{t('This is only on this device, and is deleted when you sign out:')}</p>
            <ul className="mt-sm grid gap-xs">
              {unsent.slice(0, MOST_SHOWN).map(({ sort, title }, at) => (
                <li key={at} className="truncate">
                  {names[sort]}
                  {title && ': '}
                  <bdi>{title.slice(0, 200)}</bdi>
                </li>
              ))}
              {unsent.length > MOST_SHOWN && <li>{t('{0} more', unsent.length - MOST_SHOWN)}</li>}
            </ul>
          </>
        ),
        cancelLabel: t('Stay'),
        confirmLabel: t('Sign out and delete'),
        tone: 'danger',
      }))
    if (isSure) await logout()
  }
}
