import { useText } from '#client/crm/records/shared/copy.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'

interface ClosedNoticeProps {
  /** What the form is about. */
  record?: { archived_at?: string | null }
  isGone?: boolean
  className?: string
}

/** Tells whoever fills in a form why it can't be saved any more: somebody has archived what it is about, or taken it from them. */
export function ClosedNotice({ record, isGone, className }: ClosedNoticeProps) {
  const t = useText()
  if (!isGone && !record?.archived_at) return null
  return (
    <Notice className={className}>
      {isGone
        ? t('This was deleted, or you may not see it any more. Copy what you have typed before you close it.')
        : t('This was archived. What you have typed is kept, and can be saved once it is restored.')}
    </Notice>
  )
}
