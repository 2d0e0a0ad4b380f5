/** A letter that has come. */
export const MailDrawing = () => (
  <svg viewBox="0 0 160 104" fill="none" aria-hidden className="mail-drawing">
    <rect
      x="8"
      y="16"
      width="92"
      height="72"
      rx="12"
      fill="var(--rd-surface-2)"
      stroke="currentColor"
      strokeOpacity=".18"
      strokeWidth="1.5"
    />
    <path
      d="m22 34 27 20a8 8 0 0 0 10 0l27-20"
      stroke="currentColor"
      strokeOpacity=".3"
      strokeWidth="5"
      strokeLinecap="round"
      strokeLinejoin="round"
    />
    <path
      d="M108 40h14M108 56h28M108 72h20"
      stroke="currentColor"
      strokeOpacity=".2"
      strokeWidth="5"
      strokeLinecap="round"
    />
    <circle cx="100" cy="18" r="9" fill="var(--rd-primary)" />
  </svg>
)
