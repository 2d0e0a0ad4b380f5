import { useText } from '#client/email/compose/copy.ts'
import type { InlineImageSource } from '#client/email/read/useMailInlineImages.ts'
import { OriginalEmailBody } from '#client/email/shared/OriginalEmailBody.tsx'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { EmailQuote } from '#common/email/compose/content.ts'

interface QuoteProps {
  quote: EmailQuote
  inline?: InlineImageSource
  onRemove?: () => void
}

/** What the mail says that is answered or passed on. It goes along, and opens only if somebody wants to read it. */
export function Quote({ quote, inline, onRemove }: QuoteProps) {
  const t = useText()
  const { title, html, text } = quote
  return (
    <div className="mail-quote">
      <details>
        <summary>
          <span dir="auto">{title}</span>
        </summary>
        <OriginalEmailBody html={html} text={text} inline={inline} isPlain={false} />
      </details>
      {onRemove && (
        <RiridaIconButton label={t('Leave out what is quoted')} onClick={onRemove}>
          <RiridaClose size={14} />
        </RiridaIconButton>
      )}
    </div>
  )
}
