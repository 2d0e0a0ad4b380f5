import type { ComponentProps } from 'react'

/** Holds the rows of what lies in a space or a folder. While that is closed it is `hidden`, and needs no rows. */
export const SidebarSpaceChildren = (props: ComponentProps<'div'>) => <div {...props} />
