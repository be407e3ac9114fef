import { isVoiceOn } from '../device'

/** One mix of microphone, screen and music, so that no change of source restarts the stream. */
export function createSound() {
  const context = new AudioContext({ sampleRate: 48_000 })
  const output = context.createMediaStreamDestination()
  const mix = context.createGain()
  const voice = context.createGain()
  const screen = context.createGain()
  voice.connect(mix).connect(output)
  screen.connect(mix)
  // Without any source the graph falls idle, and players would wait for the missing audio.
  const silence = new ConstantSourceNode(context, { offset: 0 })
  silence.connect(output)
  silence.start()

  const inputs = new Map<string, AudioNode>()
  function setInput(name: string, to: AudioNode, node?: AudioNode) {
    inputs.get(name)?.disconnect()
    node?.connect(to)
    if (node) inputs.set(name, node)
  }
  const sourceOf = (stream?: MediaStream) =>
    stream?.getAudioTracks().length ? context.createMediaStreamSource(stream) : undefined

  let music: HTMLAudioElement | undefined
  function stopMusic() {
    music?.pause()
    music = undefined
    setInput('music', mix)
  }

  return {
    track: output.stream.getAudioTracks()[0]!,
    resume: () => void context.resume(),
    setMicrophone: (stream?: MediaStream) => setInput('microphone', voice, sourceOf(stream)),
    setScreen: (stream?: MediaStream) => setInput('screen', screen, sourceOf(stream)),
    setLevels({ isMute, isPaused }: { isMute: boolean; isPaused: boolean }) {
      voice.gain.value = isMute ? 0 : 1
      // A voice message that is played also sounds on the screen.
      screen.gain.value = isVoiceOn.value ? 0 : 1
      mix.gain.value = isPaused ? 0 : 1
    },
    /** In an endless loop, for the audience and for the anchor herself. Rejects if the file can't be played. */
    playMusic(path: string) {
      stopMusic()
      music = Object.assign(new Audio(path), { loop: true, volume: 0.5 })
      const source = context.createMediaElementSource(music)
      setInput('music', mix, source)
      source.connect(context.destination)
      return music.play()
    },
    stopMusic,
    close() {
      stopMusic()
      void context.close()
    },
  }
}
