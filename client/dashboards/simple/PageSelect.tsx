import { useSimplePages } from '#client/dashboards/shared/useSimplePages.ts'
import { useText } from '#client/dashboards/simple/copy.ts'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'

/** The pages where there is no room for tabs. */
export default function PageSelect() {
  const t = useText()
  const { book, slide, goSlide } = useSimplePages()
  return (
    <Select value={slide.id} onValueChange={goSlide}>
      <SelectTrigger aria-label={t('Pages')}>
        <SelectValue />
      </SelectTrigger>
      <SelectContent>
        {book.pages.map(({ id, title }) => (
          <SelectItem key={id} value={id}>
            <bdi>{title || t('Overview')}</bdi>
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  )
}
