import { useText } from '#client/assistant/shared/copy.ts'
import { openOrlek } from '#client/assistant/shared/openOrlek.ts'
import { OrlekMark } from '#client/assistant/shared/OrlekMark.tsx'
import { useIsOrlekOffered } from '#client/assistant/shared/useIsOrlekOffered.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { AssistantContext } from '#common/assistant/runs.ts'

/** The way to the assistant, from the frame or from what it is to be about. */
export function OrlekButton(about: { context?: AssistantContext }) {
  const t = useText()
  if (!useIsOrlekOffered()) return
  return (
    <RiridaIconButton label={t('Ask Orlek')} onClick={() => openOrlek(about)}>
      <OrlekMark className="size-[20px]" />
    </RiridaIconButton>
  )
}
