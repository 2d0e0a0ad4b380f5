import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/people/copy.ts'
import { RiridaChevronLeft } from '#client/ui/icons/RiridaChevronLeft.ts'
import { RiridaChevronRight } from '#client/ui/icons/RiridaChevronRight.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'
import { PAGE_SIZES } from '#common/people/pageSizes.ts'

interface PageTurnerProps {
  count: number
  page: number
  setPage: (page: number) => void
  pageSize: number
  setPageSize: (size: number) => void
}

/** Leads through a list of people, and says how many of them it shows at once. */
export function PageTurner({ count, page, setPage, pageSize, setPageSize }: PageTurnerProps) {
  const t = useText()
  const { language } = useLanguage()
  const number = (value: number) => formatNumber(value, language)
  return (
    <div className="flex items-center justify-end gap-sm">
      <span className="text-muted">
        {t(
          '{0} to {1} of {2}',
          number(count && (page - 1) * pageSize + 1),
          number(Math.min(page * pageSize, count)),
          number(count),
        )}
      </span>
      <Select
        value={String(pageSize)}
        onValueChange={size => {
          setPageSize(Number(size))
          setPage(1)
        }}
      >
        <SelectTrigger aria-label={t('People on a page')} className="w-auto">
          <SelectValue />
        </SelectTrigger>
        <SelectContent>
          {PAGE_SIZES.map(size => (
            <SelectItem key={size} value={String(size)}>
              {number(size)}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
      <RiridaIconButton label={t('Previous page')} disabled={page === 1} onClick={() => setPage(page - 1)}>
        <RiridaChevronLeft size={16} className="rtl:-scale-x-100" />
      </RiridaIconButton>
      <RiridaIconButton label={t('Next page')} disabled={page * pageSize >= count} onClick={() => setPage(page + 1)}>
        <RiridaChevronRight size={16} className="rtl:-scale-x-100" />
      </RiridaIconButton>
    </div>
  )
}
