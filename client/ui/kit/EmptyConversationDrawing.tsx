import { draw } from '#client/ui/kit/draw.tsx'

/** Two who have not begun to talk. */
export const EmptyConversationDrawing = draw(
  <>
    <path
      d="M34 12h56a12 12 0 0 1 12 12v20a12 12 0 0 1-12 12H46L32 68V55a12 12 0 0 1-10-11V24a12 12 0 0 1 12-12Z"
      className="paper"
    />
    <path d="M40 28h44M40 41h26" className="writing" />
    <path
      d="M76 46h50a12 12 0 0 1 12 12v14a12 12 0 0 1-10 11v13l-14-12H76a12 12 0 0 1-12-12V58a12 12 0 0 1 12-12Z"
      className="paper"
    />
    <circle cx="87" cy="65" r="4.5" className="ember" />
    <path d="M101 65h.1M115 65h.1" className="writing" strokeWidth="8" />
  </>,
)
