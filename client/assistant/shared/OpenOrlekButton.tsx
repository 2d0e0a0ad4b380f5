/*
 * Icon button that asks for the assistant through openOrlek. The press is wrapped, so the click
 * event is not taken for a request.
 */
import { openOrlek } from '#client/assistant/shared/openOrlek.ts'
import { OrlekMark } from '#client/assistant/shared/OrlekMark.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

export default function OpenOrlekButton() {
  return (
    <RiridaIconButton label="Ask Orlek" onClick={() => openOrlek()}>
      <OrlekMark className="size-[20px]" />
    </RiridaIconButton>
  )
}
