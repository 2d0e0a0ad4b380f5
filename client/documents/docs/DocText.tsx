import { useOpenLink } from '#client/documents/docs/useOpenLink.tsx'
import RichText from '#client/ui/text/RichText.tsx'

/** A text that was saved, to read. */
export function DocText({ title, html }: { title: string; html: string }) {
  const openLink = useOpenLink()
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions, jsx-a11y/click-events-have-key-events -- for the links in it
    <article onClick={openLink}>
      <h3 dir="auto" className="doc-title">
        {title}
      </h3>
      <RichText html={html} />
    </article>
  )
}
