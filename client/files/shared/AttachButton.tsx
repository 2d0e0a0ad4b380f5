import { type ComponentProps, useEffect, useRef } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import type AttachMenu from '#client/files/AttachMenu.tsx'
import { useText } from '#client/files/shared/copy.ts'
import { FileInput } from '#client/files/shared/FileInput.tsx'
import type { useUploads } from '#client/files/shared/useUploads.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useLateLayer } from '#client/ui/kit/useLateLayer.ts'
import { preloadWhenIdle } from '#client/ui/viewport/preloadWhenIdle.ts'

const Menu = lazyPage<ComponentProps<typeof AttachMenu>>(() => import('#client/files/AttachMenu.tsx'), 'AttachMenu')

/** Adds files to what somebody writes: from the device, or from what else its menu offers. */
export function AttachButton({ uploads }: { uploads: ReturnType<typeof useUploads> }) {
  const t = useText()
  const input = useRef<HTMLInputElement>(null)
  const late = useLateLayer(Menu.preload)
  useEffect(() => preloadWhenIdle(Menu, { isNeededOffline: true }), [])
  const button = (
    <RiridaIconButton label={t('Add files')} {...(!late.isLoaded && late.reach)}>
      <RiridaPlus size={16} />
    </RiridaIconButton>
  )
  return (
    <>
      {late.isLoaded ? (
        <Menu button={button} uploads={uploads} chooseFiles={() => input.current?.click()} {...late.layer} />
      ) : (
        button
      )}
      <FileInput ref={input} onFiles={uploads.add} />
    </>
  )
}
