import { useText } from '#client/clips/copy.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { clipPageList } from '#common/clips/clipPageList.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

interface ClipPagesProps {
  count: number
  current: number
  onOpen: (page: number) => void
}

export function ClipPages({ count, current, onOpen }: ClipPagesProps) {
  const t = useText()
  const { language } = useLanguage()
  if (count < 2) return null
  return (
    <nav aria-label={t('Pages')} className="clip-pages">
      {clipPageList(count, current).map(page =>
        typeof page === 'number' ? (
          <Button
            key={page}
            variant={page === current ? 'secondary' : 'ghost'}
            size="sm"
            aria-current={page === current ? 'page' : undefined}
            aria-label={t('Page {0}', page)}
            onClick={() => onOpen(page)}
          >
            {formatNumber(page, language)}
          </Button>
        ) : (
          <span key={page} aria-hidden>
            …
          </span>
        ),
      )}
    </nav>
  )
}
