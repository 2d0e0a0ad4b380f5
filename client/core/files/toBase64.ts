/** A call takes only so many arguments. */
const RUN_BYTES = 32_768

/** Bytes as a text, for whoever takes nothing else. */
export async function toBase64(content: Blob) {
  const bytes = new Uint8Array(await content.arrayBuffer())
  let text = ''
  for (let start = 0; start < bytes.length; start += RUN_BYTES)
    text += String.fromCharCode(...bytes.subarray(start, start + RUN_BYTES))
  return btoa(text)
}
