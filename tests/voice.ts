import type { Browser } from 'playwright-core'

interface VoiceRules {
  /** What it hears of everybody, one after the other. */
  hears: string[]
}

/**
 * A voice for `startModelServer({ answerVoice })`. It lives in a page of its own, hums when it speaks, and hears what the test
 * says, whatever the microphone does. What it is told to ask the assistant, it asks, and then says the answer.
 */
export async function startVoice(browser: Browser, { hears }: VoiceRules) {
  const page = await browser.newPage()
  // Only a page with a microphone says where it is to be found.
  await page.route('**/*', route => route.fulfill({ contentType: 'text/html', body: '' }))
  await page.goto('http://127.0.0.1/')
  const answerVoice = (offer: string, session: object) =>
    page.evaluate(
      async ({ offer, tools, hears }) => {
        await navigator.mediaDevices.getUserMedia({ audio: true })
        const pc = new RTCPeerConnection()
        const context = new AudioContext()
        const voice = context.createMediaStreamDestination()
        const hum = new OscillatorNode(context, { frequency: 220 })
        hum.connect(voice)
        hum.start()
        pc.addTrack(voice.stream.getAudioTracks()[0]!, voice.stream)
        pc.addEventListener('datachannel', ({ channel }) => {
          const say = (type: string, event: object = {}) => channel.send(JSON.stringify({ type, ...event }))
          let turn = 0
          function hear() {
            const transcript = hears[turn]
            if (!transcript) return
            const item_id = `item-${turn++}`
            const response = { id: `response-${item_id}` }
            say('input_audio_buffer.speech_started', { item_id })
            say('input_audio_buffer.speech_stopped', { item_id })
            if (tools) say('response.created', { response })
            say('conversation.item.input_audio_transcription.completed', { item_id, transcript })
            if (!tools) return void setTimeout(hear, 500)
            const call = { call_id: `call-${item_id}`, name: 'ask_orlek', arguments: '{}', response_id: response.id }
            say('response.function_call_arguments.done', call)
            say('response.done')
          }
          channel.addEventListener('open', () => setTimeout(hear, 500))
          let answer = ''
          channel.addEventListener('message', ({ data }) => {
            const { type, item } = JSON.parse(String(data)) as { type: string; item?: { output?: string } }
            if (item?.output) answer = (JSON.parse(item.output) as { answer: string }).answer
            if (type !== 'response.create') return
            const item_id = crypto.randomUUID()
            say('response.created', { response: { id: item_id } })
            say('response.output_audio_transcript.done', { item_id, transcript: answer || 'Hello, I am Orlek.' })
            say('response.done')
            setTimeout(hear, 500)
          })
        })
        await pc.setRemoteDescription({ type: 'offer', sdp: offer })
        await pc.setLocalDescription()
        // The others hear of no further candidates.
        while (pc.iceGatheringState !== 'complete') await new Promise(resolve => setTimeout(resolve, 20))
        return pc.localDescription!.sdp
      },
      { offer, tools: 'tools' in session, hears },
    )
  return { answerVoice, stop: () => page.close() }
}
