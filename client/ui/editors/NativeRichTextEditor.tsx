import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import type { RichTextEditorProps } from '#client/ui/editors/RichTextEditor.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'

const RichTextEditor = lazyPage<RichTextEditorProps>(
  () => import('#client/ui/editors/RichTextEditor.tsx'),
  'RichTextEditor',
)

/** A text with headings, lists and links to write in. Its code and the cleaner's come when it is first shown. */
export const NativeRichTextEditor = (props: RichTextEditorProps) => (
  <LateContent name="editor" waiting={<Skeleton className="h-40" />}>
    <RichTextEditor {...props} />
  </LateContent>
)
