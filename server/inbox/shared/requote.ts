/** Says other words where a sentence quotes somebody. Whose they are stands before that, and is left alone. */
export function requote(sentence: string, said: string, now: string) {
  const at = sentence.lastIndexOf(said)
  return at < 0 ? now : sentence.slice(0, at) + now + sentence.slice(at + said.length)
}
