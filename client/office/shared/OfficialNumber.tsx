import '#client/office/shared/OfficialNumber.css'
import type { ComponentProps } from 'react'

/** An official number, or the pattern of one: it reads from the left in every language. */
export const OfficialNumber = (props: ComponentProps<'bdi'>) => <bdi dir="ltr" className="official-number" {...props} />
