import type { Listener, Recording } from './audio'
import { NotPermitted } from './permissions'

export async function startRecording(): Promise<Recording | undefined> {
  const microphone = await navigator.mediaDevices.getUserMedia({ audio: true }).catch((error: Error) => {
    throw error.name === 'NotAllowedError' ? new NotPermitted('microphone') : error
  })
  const recorder = new MediaRecorder(microphone)
  const sound = new Promise<Blob>((resolve) => recorder.addEventListener('dataavailable', ({ data }) => resolve(data)))
  recorder.start()
  return {
    async stop() {
      recorder.stop()
      microphone.getTracks().forEach((track) => track.stop())
      return URL.createObjectURL(await sound)
    },
  }
}

export function play(path: string, { onPosition, onEnd }: Listener): () => void {
  const player = new Audio(path)
  const playing = new AbortController()
  player.addEventListener('timeupdate', () => onPosition(player.currentTime * 1000), playing)
  player.addEventListener('ended', onEnd, playing)
  player.play().catch(() => playing.signal.aborted || onEnd())
  return () => {
    playing.abort()
    player.pause()
  }
}
