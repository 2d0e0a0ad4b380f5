import type { ComponentProps } from 'react'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'

/** The head of every section. On a phone, the way to the other ones stands above the title, before its `eyebrow`. */
export function CrmPageHeader({ eyebrow, ...props }: ComponentProps<typeof AppPageHeader>) {
  const { sections } = useCrmPage()
  return (
    <AppPageHeader
      eyebrow={
        (sections || eyebrow) && (
          <>
            {sections}
            {eyebrow}
          </>
        )
      }
      {...props}
    />
  )
}
