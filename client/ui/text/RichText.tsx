import './RichText.css'
import { type ComponentProps, useMemo } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'
import { cleanHtml } from '#client/ui/text/cleanHtml.ts'

interface RichTextProps extends Omit<ComponentProps<'div'>, 'children'> {
  /** As somebody has written it, or as it came from outside. */
  html: string
  /** Where other rules hold than usual. Keep it the same from one drawing to the next. */
  sanitizer?: (html: string) => string
}

/** Shows formatted text to read. */
export default function RichText({ html, sanitizer = cleanHtml, className, ...props }: RichTextProps) {
  const clean = useMemo(() => ({ __html: sanitizer(html) }), [html, sanitizer])
  return <div className={classNames('rich-text', className)} dangerouslySetInnerHTML={clean} {...props} />
}
