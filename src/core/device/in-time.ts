/** Some plug-ins of a phone never answer: nobody waits for them for ever. In milliseconds. */
export function inTime<Answer>(answer: Promise<Answer>, patience = 2000): Promise<Answer> {
  const late = new Promise<never>((_resolve, reject) =>
    setTimeout(() => reject(new Error('The phone does not answer.')), patience),
  );
  return Promise.race([answer, late]);
}
