import type { SVGProps } from 'react'

// The marks that belong to the controls themselves: a tick, an arrow, a cross. All other icons come from the screen.

const glyph = (path: string) =>
  function Glyph(props: SVGProps<SVGSVGElement>) {
    return (
      <svg
        viewBox="0 0 24 24"
        width="16"
        height="16"
        fill="none"
        stroke="currentColor"
        strokeWidth="1.75"
        strokeLinecap="round"
        strokeLinejoin="round"
        aria-hidden
        {...props}
      >
        <path d={path} />
      </svg>
    )
  }

export const CheckGlyph = glyph('M20 6 9 17l-5-5')
export const ChevronDownGlyph = glyph('m6 9 6 6 6-6')
export const ChevronRightGlyph = glyph('m9 18 6-6-6-6')
export const CloseGlyph = glyph('M18 6 6 18M6 6l12 12')
export const SearchGlyph = glyph('m21 21-4.34-4.34M19 11a8 8 0 1 1-16 0 8 8 0 0 1 16 0')
export const CheckCircleGlyph = glyph('m9 12 2 2 4-4M21 12a9 9 0 1 1-18 0 9 9 0 0 1 18 0')
export const AlertGlyph = glyph(
  'm21.73 18-8-14a2 2 0 0 0-3.48 0l-8 14A2 2 0 0 0 4 21h16a2 2 0 0 0 1.73-3M12 9v4M12 17h.01',
)
