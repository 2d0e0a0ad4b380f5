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
export const PencilGlyph = glyph(
  'M21.174 6.812a1 1 0 0 0-3.986-3.987L3.842 16.174a2 2 0 0 0-.5.83l-1.321 4.352a.5.5 0 0 0 .623.622l4.353-1.32a2 2 0 0 0 .83-.497zM15 5l4 4',
)
export const AlertGlyph = glyph(
  'm21.73 18-8-14a2 2 0 0 0-3.48 0l-8 14A2 2 0 0 0 4 21h16a2 2 0 0 0 1.73-3M12 9v4M12 17h.01',
)
// PROVISIONAL: the assistant's own icon takes its place.
export const AiGlyph = glyph(
  'M11.017 2.814a1 1 0 0 1 1.966 0l1.051 5.558a2 2 0 0 0 1.594 1.594l5.558 1.051a1 1 0 0 1 0 1.966l-5.558 1.051a2 2 0 0 0-1.594 1.594l-1.051 5.558a1 1 0 0 1-1.966 0l-1.051-5.558a2 2 0 0 0-1.594-1.594l-5.558-1.051a1 1 0 0 1 0-1.966l5.558-1.051a2 2 0 0 0 1.594-1.594zM20 2v4M22 4h-4M6 20a2 2 0 1 1-4 0 2 2 0 0 1 4 0',
)
