/*
 * Button that opens the assistant with a given context, prompt or voice wish. What the caller
 * leaves out falls back to the defaults of openOrlek, such as the workspace as context.
 */
import type { ComponentProps } from 'react'
import { type OrlekRequest, openOrlek } from '#client/assistant/shared/openOrlek.ts'
import { useIsOrlekOffered } from '#client/core/access/useIsOrlekOffered.ts'
import { RiridaAi } from '#client/ui/icons/RiridaAi.ts'
import { Button } from '#client/ui/kit/Button.tsx'

/** Opens the assistant about what stands beside the button. */
export function OrlekContextButton({
  context,
  prompt,
  voice,
  children = 'Ask Orlek',
  onClick,
  ...settings
}: ComponentProps<typeof Button> & Partial<OrlekRequest>) {
  if (!useIsOrlekOffered()) return
  return (
    <Button
      variant="outline"
      {...settings}
      type="button"
      onClick={event => {
        onClick?.(event)
        // The caller's own handler runs first and can keep the assistant closed with
        // preventDefault.
        if (!event.defaultPrevented) openOrlek({ context, prompt, voice })
      }}
    >
      <RiridaAi size={16} />
      {children}
    </Button>
  )
}
