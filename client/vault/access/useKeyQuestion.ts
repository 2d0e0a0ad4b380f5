import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { useText } from '#client/vault/access/copy.ts'

/** Asks before something is shared with somebody whose key is another one than before. */
export function useKeyQuestion() {
  const t = useText()
  const { confirm } = useAppDialogs()
  return (name: string) => () =>
    confirm({
      tone: 'danger',
      title: t('The key of {0} has changed', name),
      description: t(
        'It changes when somebody makes a new account, or when another person tries to read along. Ask them in another way before you go on.',
      ),
      confirmLabel: t('Share anyway'),
      cancelLabel: t('Cancel'),
    })
}
