import { useEffect } from 'react'
import { PhoneViewNotice } from '#client/boot/later/PhoneViewNotice.tsx'
import { Toaster } from '#client/ui/feedback/Toaster.tsx'
import { MissingParts } from '#client/ui/loaders/MissingParts.tsx'
import { keepFocus } from '#client/ui/viewport/keepFocus.ts'

/** What lies over every page, and nobody misses before the first one is there. */
export function LaterParts() {
  useEffect(keepFocus, [])
  return (
    <>
      <PhoneViewNotice />
      <MissingParts />
      <Toaster />
    </>
  )
}
