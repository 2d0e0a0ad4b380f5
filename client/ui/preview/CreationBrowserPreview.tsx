import '#client/ui/preview/preview.css'
import { type ReactNode, useState } from 'react'
import { RiridaArrowLeft } from '#client/ui/icons/RiridaArrowLeft.ts'
import { RiridaArrowRight } from '#client/ui/icons/RiridaArrowRight.ts'
import { RiridaSpaces } from '#client/ui/icons/RiridaSpaces.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { ChoicePreview } from '#client/ui/preview/ChoicePreview.tsx'
import { useText } from '#client/ui/preview/copy.ts'
import { NativePreviewFrame } from '#client/ui/preview/NativePreviewFrame.tsx'

export interface PreviewPage {
  id: string
  label: string
  description?: string
  /** What it shows, for screen readers: they read nothing of the content. */
  accessibleLabel?: string
  content: ReactNode
}

interface CreationBrowserPreviewProps {
  pages: readonly PreviewPage[]
  /** The id of the page that opens first, if not the first one. */
  initialPage?: string
  /** What is shown: with another one people begin at the first page again. */
  previewKey: string
  /** What the pages belong to. */
  breadcrumb: string
  note?: string
}

/** The pages that something new will have, through which people can leaf as in a browser. */
export function CreationBrowserPreview(props: CreationBrowserPreviewProps) {
  const initialPage = props.initialPage ?? props.pages[0]!.id
  return <Browser key={`${props.previewKey}:${initialPage}`} {...props} initialPage={initialPage} />
}

function Browser(props: CreationBrowserPreviewProps & { initialPage: string }) {
  const { pages, initialPage, previewKey, breadcrumb, note } = props
  const t = useText()
  const [{ visited, at }, go] = useState({ visited: [initialPage], at: 0 })
  const page = pages.find(({ id }) => id === visited[at]) ?? pages[0]!
  return (
    <section aria-label={t('Browse the creation preview')} className="rd-preview-browser">
      <div className="rd-preview-address" dir="ltr">
        <RiridaIconButton label={t('Back in preview')} disabled={at === 0} onClick={() => go({ visited, at: at - 1 })}>
          <RiridaArrowLeft size={16} />
        </RiridaIconButton>
        <RiridaIconButton
          label={t('Forward in preview')}
          disabled={at === visited.length - 1}
          onClick={() => go({ visited, at: at + 1 })}
        >
          <RiridaArrowRight size={16} />
        </RiridaIconButton>
        <span>
          <RiridaSpaces size={14} />
          {/* Each in its own direction: else names in Persian would change places. */}
          <span className="truncate">
            {'Ririda / '}
            <bdi>{breadcrumb}</bdi> / <bdi>{page.label}</bdi>
          </span>
        </span>
      </div>
      <nav aria-label={t('Preview pages')}>
        {pages.map(({ id, label }) => (
          <Chip
            key={id}
            aria-pressed={id === page.id}
            onClick={() => id !== page.id && go({ visited: [...visited.slice(0, at + 1), id], at: at + 1 })}
          >
            <bdi className="truncate">{label}</bdi>
          </Chip>
        ))}
      </nav>
      <ChoicePreview
        previewKey={`${previewKey}:${page.id}`}
        title={page.label}
        description={page.description}
        note={note}
      >
        <NativePreviewFrame label={page.accessibleLabel || page.description || page.label}>
          {page.content}
        </NativePreviewFrame>
      </ChoicePreview>
    </section>
  )
}
