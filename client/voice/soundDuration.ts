const milliseconds = ['duration_ms', 'durationMs', 'voice_duration_ms', 'voiceDurationMs']
const seconds = ['duration', 'duration_seconds']

/** How long a sound is, in seconds, as far as its record knows. */
export function soundDuration(file: object) {
  const sources = [file, (file as { metadata?: object }).metadata] as (Record<string, unknown> | undefined)[]
  const known = (names: string[]) =>
    sources
      .flatMap(source => names.map(name => Number(source?.[name])))
      .find(value => Number.isFinite(value) && value > 0) ?? 0
  return known(milliseconds) / 1000 || known(seconds)
}
