import { useId, useState } from 'react'
import { useText } from '#client/boot/phone-view/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'

/** Tells people whose phone shrinks the page how to read it again. */
export default function PhoneViewNotice({ scale }: { scale: number }) {
  const t = useText()
  const id = useId()
  const [isDismissed, setIsDismissed] = useState(false)
  if (isDismissed) return null // until the person asks for the desktop site again
  return (
    <section
      aria-labelledby={id}
      style={{ zoom: scale }} // so that it is as large as on any phone
      className="leading-normal fixed inset-x-0 bottom-0 z-[30000] grid max-h-[75dvh] gap-md overflow-auto border-t bg-layer p-lg text-[16px] text-text"
    >
      <h2 id={id} className="text-[20px] font-bold">
        {t('Restore the phone view')}
      </h2>
      <p>
        {t(
          'Your browser is displaying a desktop-sized page. Open the browser menu and turn off “Desktop site” or “Request Desktop Website” to restore readable text and phone-sized controls.',
        )}
      </p>
      <Button variant="outline" className="min-h-touch w-full text-[16px]" onClick={() => setIsDismissed(true)}>
        {t('Continue with desktop view')}
      </Button>
    </section>
  )
}
