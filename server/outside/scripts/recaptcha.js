/* global document, window */

// Fake of Google's captcha. Unlike the real one, it always asks.
(() => {
  const widgets = [];

  window.grecaptcha = {
    ready: (then) => then(),
    render: (_place, { callback }) => widgets.push(callback) - 1,
    reset() {},
    execute(widget) {
      const question = document.createElement('dialog');
      const yes = document.createElement('button');
      yes.textContent = 'I am a person';
      yes.onclick = () => {
        question.close();
        widgets[widget](`person-${Date.now()}`);
      };
      question.onclose = () => question.remove();
      question.append(yes);
      document.body.append(question);
      question.showModal();
    },
  };
})();
