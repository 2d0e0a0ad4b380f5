import { PhoneViewNotice } from '#client/boot/later/PhoneViewNotice.tsx'
import { Toaster } from '#client/ui/feedback/Toaster.tsx'

/** What lies over every page, and nobody misses before the first one is there. */
export const LaterParts = () => (
  <>
    <PhoneViewNotice />
    <Toaster />
  </>
)
