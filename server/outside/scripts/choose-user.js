/* global document, DOMParser */

/** Shows the people of the sign-in page in a dialog and returns the code of the chosen one. */
export async function chooseUser() {
  const address = new URL('signin', import.meta.url);
  address.searchParams.set('redirect_uri', 'http://localhost/');
  const text = await (await fetch(address)).text();
  const people = new DOMParser().parseFromString(text, 'text/html').querySelectorAll('a');
  const question = document.createElement('dialog');
  const chosen = new Promise((resolve) => {
    question.onclose = () => {
      question.remove();
      resolve(question.returnValue);
    };
  });
  for (const { href, textContent } of people) {
    const button = document.createElement('button');
    button.textContent = textContent;
    button.onclick = () => question.close(new URL(href).searchParams.get('code') ?? '');
    question.append(button);
  }
  document.body.append(question);
  question.showModal();
  return chosen;
}
