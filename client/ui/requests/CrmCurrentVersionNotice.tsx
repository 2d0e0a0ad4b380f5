import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { useText } from '#client/ui/requests/copy.ts'
import type { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'

interface CrmCurrentVersionNoticeProps<Fields extends object> {
  draft: Pick<ReturnType<typeof useCrmDraft<Fields>>, 'overtaken' | 'discard'>
}

/** Tells whoever fills in a form that somebody else has changed the same meanwhile. Nothing that they have typed is lost. */
export function CrmCurrentVersionNotice<Fields extends object>({
  draft: { overtaken, discard },
}: CrmCurrentVersionNoticeProps<Fields>) {
  const t = useText()
  if (!overtaken.length) return null
  return (
    <Notice
      action={
        <Button type="button" variant="link" onClick={() => discard(overtaken)}>
          {t('Use the current version')}
        </Button>
      }
    >
      {t('Somebody has changed this since you began. If you save, yours replaces it.')}
    </Notice>
  )
}
