/*
 * Draws an icon button that opens the assistant, optionally with a context to talk about.
 */
import { useText } from '#client/assistant/copy.ts'
import { openOrlek } from '#client/assistant/shared/openOrlek.ts'
import { OrlekMark } from '#client/assistant/shared/OrlekMark.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { AssistantContext } from '#common/assistant/runs.ts'

export default function OpenOrlekButton(about: { context?: AssistantContext }) {
  const t = useText()
  // All props together are the request that openOrlek gets, so a prop added for looks alone would
  // travel along with it.
  return (
    <RiridaIconButton label={t('Ask Orlek')} onClick={() => openOrlek(about)}>
      <OrlekMark className="size-[20px]" />
    </RiridaIconButton>
  )
}
