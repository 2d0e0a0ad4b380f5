/** What a colour means. The classes `rd-tone-…` of theme.css give each tone its ground and its readable text. */
export type Tone =
  | 'neutral'
  | 'primary'
  | 'info'
  | 'success'
  | 'warning'
  | 'danger'
  | 'automation'
  | 'remote'
  | 'vault'
  | 'live'
